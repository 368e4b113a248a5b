/*
 * Rewrites a person's lab reports as exam rows with their attachments and with their items as JSON
 * text. Status and items both rest on groupOf, called without a category so that the metrics of
 * all tabs count.
 */
import type { Person } from '../../store'
import { attachmentRowOf } from '../attachments/rows'
import { groupOf, type LabReport } from '../labReports'

/** The uploaded lab reports as physical exams. They are made anew for each list, so they agree with the lab import. */
export const examReportsOf = (person: Person) => person.labReports.map(report => examReportOf(person, report))

function examReportOf(person: Person, report: LabReport) {
  // If the attachment is gone, the row stays, with an empty list and a fileCount of 0.
  const attachments = person.attachments.filter(({ id }) => id === report.id).map(attachmentRowOf)
  return {
    id: report.id,
    exam_date: report.reportDate,
    hospital: report.hospital,
    source: 'attachment',
    status: groupOf(report).pendingCount > 0 ? 'pending_review' : 'imported',
    items: JSON.stringify(itemsOf(report)),
    attachments,
    fileCount: attachments.length,
  }
}

function itemsOf(report: LabReport) {
  const metrics = groupOf(report).metrics.filter(({ missing }) => !missing)
  const importable = metrics.map(({ key, cn, abbr, value, unit, status, refText }) => {
    return { key, cn, abbr, value, unit, flag: status, refText, importable: true }
  })
  // recognized holds the read metrics by key. allItems lists them again, followed by the report's
  // other items, which lack the importable mark.
  return {
    recognized: Object.fromEntries(
      metrics.map(({ key, cn, abbr, value, unit, status }) => [key, { cn, abbr, value, unit, status }]),
    ),
    branches: report.branch ? [report.branch] : [],
    allItems: [...importable, ...(report.otherItems ?? [])],
  }
}
