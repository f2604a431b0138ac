/** Which of the two phones this one is. */
export enum TransferRole {
  /** It sends: the old phone. */
  Source = 'source',
  /** It receives: the new phone. */
  Target = 'target',
}
