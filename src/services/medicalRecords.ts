import type { Fields } from '@/lib/json'
import { apiClient, type ListData } from '@/services/http'

/** A record as the server keeps it; each kind has its own fields. */
export interface MedicalRow extends Fields {
  id: number | string
}

type RecordId = number | string

function recordApi(kind: string) {
  const path = `/health-record/${kind}`
  const silent = { silent: true }
  return {
    list: () => apiClient.get<ListData<MedicalRow>>(`${path}/list?page=1&pageSize=100`, silent),
    get: (id: RecordId) => apiClient.get<MedicalRow>(`${path}/${id}`, silent),
    add: (record: Fields) => apiClient.post<{ id: RecordId }>(`${path}/add`, record, silent),
    update: (id: RecordId, record: Fields) => apiClient.post(`${path}/update/${id}`, record, silent),
    delete: (id: RecordId) => apiClient.post(`${path}/delete/${id}`, {}, silent),
  }
}

export const {
  list: getVisitRecordList,
  get: getVisitRecord,
  add: addVisitRecord,
  update: updateVisitRecord,
  delete: deleteVisitRecord,
} = recordApi('visit-record')

export const {
  list: getCheckRecordList,
  get: getCheckRecord,
  add: addCheckRecord,
  update: updateCheckRecord,
  delete: deleteCheckRecord,
} = recordApi('check-record')

export const {
  list: getPrescriptionList,
  get: getPrescription,
  add: addPrescription,
  update: updatePrescription,
  delete: deletePrescription,
} = recordApi('prescription')

export const {
  list: getMedicationList,
  get: getMedication,
  add: addMedication,
  update: updateMedication,
  delete: deleteMedication,
} = recordApi('medication')

export const {
  list: getHospitalizationList,
  get: getHospitalization,
  add: addHospitalization,
  update: updateHospitalization,
  delete: deleteHospitalization,
} = recordApi('hospitalization')

export const {
  list: getPhysicalExamList,
  get: getPhysicalExam,
  add: addPhysicalExam,
  update: updatePhysicalExam,
  delete: deletePhysicalExam,
} = recordApi('physical-exam')
