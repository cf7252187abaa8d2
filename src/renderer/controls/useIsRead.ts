import { useEffect, useState } from "react";

export const READING_TIME = 400;

/** False for a moment after there is other news: whoever pressed twice hasn't read it yet. */
export function useIsRead(news: string | null): boolean {
  const [read, setRead] = useState<string | null>(null);
  useEffect(() => {
    const timer = setTimeout(() => setRead(news), READING_TIME);
    return () => {
      clearTimeout(timer);
      setRead(null);
    };
  }, [news]);
  return news === null || news === read;
}
