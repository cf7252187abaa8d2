import { useEffect, useLayoutEffect, useRef, useState } from "react";
import type { LeftWork } from "../../core/panel/leftWork";
import { Answers } from "../controls/answers";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { leadTo } from "../controls/outcomeInSight";
import { isAimedAt } from "../controls/presses";
import { send } from "./send";
import { useUnreadInSight } from "./unread";

/**
 * Ms to wait before showing a notice above the panes. Right after signing in, a record may still open and show the
 * message itself.
 */
const COMES_AFTER = 150;

interface BannerProps {
  readonly works: readonly LeftWork[];
  readonly unread: readonly string[];
}

/** Notice above the panes. Shows one message at a time, to leave room for the search results. */
export function LeftWorkBanner({ works, unread }: BannerProps) {
  const banner = useRef<HTMLDivElement>(null);
  const { chosen, choose, follow } = useNewest(works, banner);
  const place = Math.max(
    works.findIndex(({ key }) => key === chosen),
    0,
  );
  const isDue = useIsDue(works.length > 0);
  const work = isDue ? works[place] : undefined;
  useUnreadInSight(unread, work?.text ?? null);
  if (!work) return null;
  const { key, text, canOpen } = work;
  const next = works[(place + 1) % works.length] ?? work;
  const open = () => {
    leadTo(text);
    send("openLeft", key);
  };
  return (
    <div ref={banner} className="banner left-work unasked" title={text} onPointerLeave={follow}>
      <Icon name="exclamationmark.triangle" size={16} />
      <span data-news="problem">{text}</span>
      <Answers key={key} question={text}>
        {canOpen && (
          <Button kind="plain" small onClick={open}>
            Open it
          </Button>
        )}
        <Button kind="plain" small onClick={() => send("dropLeft", key)}>
          {canOpen ? "Drop it" : "OK"}
        </Button>
      </Answers>
      {/* Placed at the edge, so that the button doesn't move with the length of the message. */}
      {next !== work && (
        <Button kind="plain" small title="Show the next one" onClick={() => choose(next.key)}>
          {`${place + 1} of ${works.length}`}
        </Button>
      )}
    </div>
  );
}

function useIsDue(isWaiting: boolean): boolean {
  const [isDue, setDue] = useState(isWaiting);
  useEffect(() => {
    const timer = setTimeout(() => setDue(isWaiting), isWaiting ? COMES_AFTER : 0);
    return () => clearTimeout(timer);
  }, [isWaiting]);
  return isDue && isWaiting;
}

/** Selects the newest message, unless the current message is urgent or the user is about to answer it. */
function useNewest(works: readonly LeftWork[], banner: { readonly current: Element | null }) {
  const [chosen, choose] = useState("");
  const known = useRef(works);
  const follow = () => {
    const isInUse = isAimedAt(banner.current) || banner.current?.contains(document.activeElement);
    const isUrgent = works.find(({ key }) => key === chosen)?.isUrgent ?? works[0]?.isUrgent;
    if (isInUse || isUrgent) return;
    const was = known.current.findIndex(({ key }) => key === chosen);
    const isDone = was >= 0 && works.length > 0 && !works.some(({ key }) => key === chosen);
    const newest = works.find(({ key, text }) => !known.current.some(each => each.key === key && each.text === text));
    known.current = works;
    const next = newest ?? (isDone ? works[Math.min(was, works.length - 1)] : null);
    if (next) choose(next.key);
  };
  useLayoutEffect(follow);
  return { chosen, choose, follow };
}
