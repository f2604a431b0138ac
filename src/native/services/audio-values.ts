/** Where sound comes out; `Unknown` stands for the output in use. */
export enum AudioOutput {
  Unknown = -1,
  Earpiece,
  Loudspeaker,
  Headphones,
}

export enum RingerMode {
  Silent,
  Vibrate,
  Normal,
}
