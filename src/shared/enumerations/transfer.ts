/** Which of the two phones this one is. */
export enum TransferRole {
  /** It sends: the old phone. */
  Source = 'source',
  /** It receives: the new phone. */
  Target = 'target',
}

/** How a transfer of content stands. */
export enum TransferProgressState {
  Waiting,
  DataSelection,
  InProgress,
  Failed,
  Completed,
}
