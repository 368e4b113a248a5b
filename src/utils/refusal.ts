/** An error whose message is shown to the user. */
export class Refusal extends Error {
  override name = 'Refusal'
}
