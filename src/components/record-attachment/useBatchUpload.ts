import { ref } from 'vue'
import { readFile, removeFile } from '@/kit/files'
import { toast } from '@/kit/overlay'
import { uploadRecordAttachment, type AttachmentUploadResult } from '@/services/attachments'
import { holdPerson } from '@/utils/identity'
import { maxAttachmentBytes } from '@/utils/recordLimits'

type Uploaded = Required<AttachmentUploadResult>

const maxFiles = 9

export function useBatchUpload() {
  /** Empty unless a batch is being uploaded. */
  const uploadProgress = ref('')
  /** Why files of the last batch are missing. It stays on the page, because the next toast would replace a toast. */
  const problems = ref<string[]>([])

  function report(problem: string) {
    problems.value.push(problem)
    toast(problems.value.join('\n'))
  }

  async function withinLimits(files: string[]): Promise<string[]> {
    const sizes = await Promise.all(files.map(async file => (await readFile(file)).size))
    const small = files.filter((_, index) => (sizes[index] ?? 0) <= maxAttachmentBytes)
    if (small.length < files.length) report('已跳过超过 10MB 的文件')
    if (small.length > maxFiles) report(`一次最多上传 ${maxFiles} 张，其余请再次选择`)
    return small.slice(0, maxFiles)
  }

  async function uploadInOrder(files: string[], recordType: string): Promise<Uploaded[]> {
    const isSamePerson = holdPerson()
    const results: Uploaded[] = []
    for (const [index, file] of files.entries()) {
      const step = `上传中 ${index + 1}/${files.length}`
      uploadProgress.value = step
      await uploadRecordAttachment(file, recordType, percent => (uploadProgress.value = `${step} · ${percent}%`)).then(
        result => results.push(result),
        (error: unknown) => console.warn('[附件] 上传失败:', error),
      )
      if (!isSamePerson()) return []
    }
    const failed = files.length - results.length
    if (failed) report('上传失败，请重试')
    // Otherwise the user would send the whole batch again.
    if (failed && results.length) report(`${files.length} 份中有 ${failed} 份未上传，其余已保存`)
    return results
  }

  /** Uploads picked files and frees them. Returns the results of those that the server has stored. */
  async function uploadFiles(files: string[], recordType: string): Promise<Uploaded[]> {
    problems.value = []
    try {
      return await uploadInOrder(await withinLimits(files), recordType)
    } finally {
      uploadProgress.value = ''
      files.forEach(removeFile)
    }
  }

  return { uploadProgress, problems, uploadFiles }
}
