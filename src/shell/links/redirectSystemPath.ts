/** Tells the router where a link opened from outside leads. */
export function redirectSystemPath({ path }: { path: string; initial: boolean }): string {
  return path;
}
