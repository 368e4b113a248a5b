/**
 * Adds optional string variables to Vite's `import.meta.env`; each may be undefined.
 */
interface ImportMetaEnv {
  readonly VITE_SERVER_ORIGIN?: string
  readonly VITE_CUSTOMER_SERVICE_PHONE?: string
  readonly VITE_SUBSCRIBE_TEMPLATES?: string
  readonly VITE_IDEMPOTENCY_KEY?: string
  readonly VITE_SIMULATE?: string
}
