import { useState } from "react";
import { sanitizeCSS } from "../../../core/appearance/customCSS";
import { Button } from "../../controls/controls";
import { useUntilAnswered } from "../../controls/useUntilAnswered";
import { send } from "../send";
import { Group } from "./group";

interface CustomCSSProps {
  readonly css: string;
  readonly length: string;
}

export function CustomCSS({ css, length }: CustomCSSProps) {
  return (
    <Group label="Custom CSS" symbol="doc.text" summary={css && length}>
      <CSSBox css={css} length={length} />
    </Group>
  );
}

/** What is typed is the person's own until it is applied. Then the box has what is left of it. */
function CSSBox({ css, length }: CustomCSSProps) {
  const [typed, setTyped] = useState<string | null>(null);
  const [value, change] = useUntilAnswered(css, text => send("edit", "customCSS", text));
  const isChanged = typed !== null && typed !== value;

  function apply() {
    if (isChanged) change(sanitizeCSS(typed));
    setTyped(null);
  }

  return (
    <>
      <p className="caption">
        Added after the theme's own styles in Tessan's windows on Windows and phones, except Appearance, so it can't
        hide the way to change it. It can't load anything: links, @import, and fonts are taken out, and url() keeps only
        embedded pictures. The Mac keeps it with the theme.
      </p>
      <textarea
        className="field code"
        rows={8}
        aria-label="Custom CSS"
        placeholder=".card { border-width: 2px; }"
        spellCheck={false}
        value={typed ?? value}
        onChange={event => setTyped(event.currentTarget.value)}
        onBlur={apply}
      />
      <div className="button-row">
        <span className="caption">{length}</span>
        <Button kind="primary" class="at-end" locked={!isChanged} onClick={apply}>
          Apply
        </Button>
      </div>
    </>
  );
}
