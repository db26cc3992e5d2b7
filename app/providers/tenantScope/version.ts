let version = 0;

/** Moves with every change of business or location. Who loads something notes it first and drops a late answer. */
export function getScopeVersion(): number {
  return version;
}

export function bumpScopeVersion(): number {
  version += 1;
  return version;
}
