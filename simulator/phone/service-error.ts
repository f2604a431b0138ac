/** An error of a service that has a number of its own. */
export class ServiceError extends Error {
  constructor(
    message: string,
    readonly code: number,
  ) {
    super(message)
  }
}
