/** What has the most votes. Null without any, and where two have as many. */
export function majority<Key>(votes: readonly (readonly [key: Key, weight: number])[]): Key | null {
  const counts = new Map<Key, number>();
  for (const [key, weight] of votes) counts.set(key, (counts.get(key) ?? 0) + weight);
  const [first, second] = [...counts].sort(([, left], [, right]) => right - left);
  return first && first[1] !== second?.[1] ? first[0] : null;
}
