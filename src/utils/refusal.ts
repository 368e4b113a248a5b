/** A failure whose message is meant for the person. */
export class Refusal extends Error {
  override name = 'Refusal'
}
