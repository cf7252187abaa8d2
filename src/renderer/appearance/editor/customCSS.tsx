import { useState } from "react";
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

/** What is typed stays as it is until the box is left, and then gives way to what the theme took over. */
function CSSBox({ css, length }: CustomCSSProps) {
  const [typed, setTyped] = useState<string | null>(null);
  const [value, change] = useUntilAnswered(css, text => send("edit", "customCSS", text));

  function type(text: string) {
    setTyped(text);
    change(text); // At once: the window may be closed while the box has the keyboard.
  }

  return (
    <>
      <p className="caption">
        Draws the backgrounds, lines, and shadows of panes (.panes &gt; *), rows (.row), and cards (.card), and the
        corners of buttons (.button) and fields (.field), in all windows but this one. Text, sizes, and places stay as
        they are, and a background stays light or dark enough to read on. A rule inside another is left out, and url()
        takes only embedded PNG, JPEG, and WebP pictures. The Mac keeps it with the theme.
      </p>
      <textarea
        className="field code"
        rows={8}
        aria-label="Custom CSS"
        placeholder=".card { border-width: 2px; }"
        spellCheck={false}
        value={typed ?? value}
        onChange={event => type(event.currentTarget.value)}
        onBlur={() => setTyped(null)}
      />
      <p className="caption">{length}</p>
    </>
  );
}
