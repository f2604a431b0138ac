export enum StorageKind {
  Internal,
  External,
}

export enum StorageContentKind {
  Audio,
  Image,
  Video,
  Documents,
  Temporary,
}
