/**
 * By stream id, the ms by which the stream's timestamps lead the moment that is heard: two streams sound together where
 * their time less correction is equal. A stream without an entry sounds like no other.
 */
export type SoundCorrections = Readonly<Record<string, number>>;
