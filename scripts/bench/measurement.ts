export interface Measurement {
  name: string;
  value: number;
  unit: string;
  /** The most that it should be. */
  target?: number;
}
