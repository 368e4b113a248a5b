/** Settings of a deployment. They come from the environment at build time; `.env.example` lists them with their defaults. */
const env = import.meta.env

/** Tests of pure rules run without a `location`. */
const ownOrigin = globalThis.location?.origin ?? ''

/** Scheme and host of the server that holds the back end and the app's pictures, without a trailing "/". */
export const appServerOrigin: string = env.VITE_SERVER_ORIGIN?.replace(/\/+$/, '') || ownOrigin

export const apiBaseUrl = `${appServerOrigin}/api`

export const customerServicePhone: string = env.VITE_CUSTOMER_SERVICE_PHONE || '400-000-0000'

/** Message-template ids by scene, as JSON: {"checkin_reminder":"…"}. */
export const subscribeTemplates: string = env.VITE_SUBSCRIBE_TEMPLATES || '{}'

/** A server on another origin may reject an unknown header, so the key is sent there only if this setting is on. */
export const idempotencyAllowed: boolean = appServerOrigin === ownOrigin || env.VITE_IDEMPOTENCY_KEY === 'on'

/** A simulated scale stands in for Bluetooth. Unless it is set, it is on in development and tests, and off in a build. */
export const isSimulated: boolean = env.VITE_SIMULATE ? env.VITE_SIMULATE === 'on' : env.DEV
