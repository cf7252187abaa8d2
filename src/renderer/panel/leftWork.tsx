import { useState } from "react";
import type { LeftWork } from "../../core/panel/leftWork";
import { Answers } from "../controls/answers";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "./send";

/** One at a time, however much waits, so that it leaves room for what the panel is for. */
export function LeftWorkBanner({ works }: { readonly works: readonly LeftWork[] }) {
  const [chosen, setChosen] = useState("");
  const place = Math.max(
    works.findIndex(({ key }) => key === chosen),
    0,
  );
  const work = works[place];
  if (!work) return null;
  const { key, text, canOpen } = work;
  const next = works[(place + 1) % works.length] ?? work;
  return (
    <div className="banner left-work unasked" title={text}>
      <Icon name="exclamationmark.triangle" size={16} />
      <span data-news="problem">{text}</span>
      {next !== work && (
        <Button kind="plain" small title="Show the next one" onClick={() => setChosen(next.key)}>
          {`${place + 1} of ${works.length}`}
        </Button>
      )}
      <Answers key={key} question={text}>
        {canOpen && (
          <Button kind="plain" small onClick={() => send("openLeft", key)}>
            Open it
          </Button>
        )}
        <Button kind="plain" small onClick={() => send("dropLeft", key)}>
          {canOpen ? "Drop it" : "OK"}
        </Button>
      </Answers>
    </div>
  );
}
