import { useEffect, useState } from "react";
import { READING_TIME, sayIfAskedTwice } from "./tooQuick";

/** False for a moment after a new message appears, because the user can't have read it yet. */
export function useIsRead(news: string | null): boolean {
  const [read, setRead] = useState<string | null>(null);
  useEffect(() => {
    if (news !== null) sayIfAskedTwice();
    const timer = setTimeout(() => setRead(news), READING_TIME);
    return () => {
      clearTimeout(timer);
      setRead(null);
    };
  }, [news]);
  return news === null || news === read;
}
