/*
 * Turns one lipid test and a profile into the advice to show: the overall level selects the
 * warning, each abnormal value its label, and the rules fill the four lists of principles, foods
 * and tips.
 */
import { gatherAdvice } from '../advice/rules'
import { levelOf } from '../levels'
import { levelIn, lipidOverallLevel, type LipidTest } from './levels'
import { abnormalNames, lipidParts, lipidRules, warnings, type LipidProfile } from './suggestions.content'

export function buildLipidSuggestions(test: LipidTest, profile: LipidProfile) {
  const { levelType } = lipidOverallLevel(test)
  return {
    levelType,
    warning: warnings[levelType],
    abnormalItems: abnormalNames.flatMap(([kind, type, name]) =>
      levelIn(test, kind) === type ? levelOf(name, type) : [],
    ),
    ...gatherAdvice({ ...profile, test }, lipidParts, lipidRules),
  }
}
