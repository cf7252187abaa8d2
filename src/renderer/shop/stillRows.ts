import { useEffect, useLayoutEffect, useRef, useState } from "react";
import type { ListFrame } from "../../core/shop/listFrame";

/** A hand that hasn't moved for so long isn't about to press. */
const REST = 2_000;

/**
 * Rows stand still under a hand: what has changed without anybody's asking is drawn once that rests, has left or has done
 * something. Gives what is to be drawn now, and the ears of the box that has the rows.
 */
export function useStillRows<Rows extends Pick<ListFrame, "changes" | "loading" | "message">>(latest: Rows) {
  const drawn = useRef(latest);
  const rest = useRef(0);
  const [isHandOver, setHandOver] = useState(false);
  const isNews = latest.changes !== drawn.current.changes && !drawn.current.loading && latest.message === null;
  const rows = isHandOver && isNews ? drawn.current : latest;

  useLayoutEffect(() => {
    drawn.current = rows;
  });
  useEffect(() => () => clearTimeout(rest.current), []);

  const leave = () => setHandOver(false);
  function move() {
    clearTimeout(rest.current);
    rest.current = window.setTimeout(leave, REST);
    setHandOver(true);
  }
  const ears = { onPointerMove: move, onPointerLeave: leave, onClick: leave, onKeyDown: leave, onWheel: leave };
  return { rows, ears };
}
