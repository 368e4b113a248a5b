/*
 * Gives the sample people their documents by reading the files in `papers` and passing them
 * through `addAttachment`, as for a real upload.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { sampleTime } from '../../people'
import type { Person, Store } from '../../store'
import type { Subject } from '../../subject'
import labReports from '../labReports'
import { addAttachment } from './rows'
import { attachmentsOfChenHao, attachmentsOfZhouMin, type SampleAttachment } from './samples.content'

const addSamples = (attachments: SampleAttachment[]) => (person: Person, store: Store) => {
  for (const { paper, daysAgo, ...attachment } of attachments) {
    // An exam takes the id of the lab report with its file name, other documents a new one.
    const id = person.labReports.find(({ fileName }) => fileName === attachment.name)?.id ?? store.newId()
    const bytes = readFileSync(join(import.meta.dirname, 'papers', paper))
    addAttachment(store, person, { ...attachment, id, bytes }, sampleTime(store, daysAgo, '15:20'))
  }
}

/**
 * The lab reports must exist before their ids can be looked up.
 */
export const samples: Subject['samples'] = {
  after: [labReports],
  zhouMin: addSamples(attachmentsOfZhouMin),
  chenHao: addSamples(attachmentsOfChenHao),
}
