/*
 * An upload is judged by its bytes, stored under a newly made name and answered with the path at
 * which the image routes later read it.
 */
import { join } from 'node:path'
import { filesIn, formatOf, isPicture, newFileName, readUpload, replyWithFile, storedFiles } from '../../files'
import { reply, RequestError } from '../../http'
import { defineSubject } from '../../subject'

/** Stores uploaded pictures, and serves them and the app's built-in ones. */
export default defineSubject('pictures', {
  routes(api, store, app) {
    const builtIn = filesIn(join(import.meta.dirname, 'images'))
    const uploaded = storedFiles(store, 'uploads')

    api.post('/upload/image', async ctx => {
      const { bytes } = await readUpload(ctx)
      const format = formatOf(bytes)
      if (!format || !isPicture(format)) throw new RequestError(415, '请选择 JPG、PNG、GIF 或 WebP 格式的图片')
      const name = newFileName(format)
      uploaded.write(name, bytes)
      return reply(ctx, { url: `/images/uploads/${name}` })
    })

    // Matches one path segment such as `a-1.png`. A slash or a second dot does not match, so a
    // name cannot point to another folder.
    const plainName = ':name{[\\w-]+\\.\\w+}'
    app.get(`/images/uploads/${plainName}`, ctx => replyWithFile(ctx, uploaded.read(ctx.req.param('name'))))
    app.get(`/images/${plainName}`, ctx => replyWithFile(ctx, builtIn.read(ctx.req.param('name'))))
  },
})
