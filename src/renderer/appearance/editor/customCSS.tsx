import { useState } from "react";
import { useUntilAnswered } from "../../controls/useUntilAnswered";
import { send } from "../send";
import { Group } from "./group";

interface CustomCSSProps {
  readonly css: string;
  readonly length: string;
}

/** Shows the text as typed until the field loses the focus, and the cleaned CSS after that. */
export function CustomCSS({ css, length }: CustomCSSProps) {
  const [typed, setTyped] = useState<string | null>(null);
  const [value, change] = useUntilAnswered(css, text => send("edit", "customCSS", text));

  function type(text: string) {
    setTyped(text);
    change(text); // Sent at once, because the window may be closed while the field has the focus.
  }

  return (
    <Group label="Custom CSS" symbol="doc.text">
      <p className="caption">
        Added after the theme's own styles in Tessan's windows on Windows and phones, except Appearance, so it can't
        hide the way to change it. It can't load anything: links, @import, and fonts are taken out, and url() keeps only
        embedded pictures. The Mac keeps it with the theme.
      </p>
      <p className="caption">
        It draws the backgrounds, lines, and shadows of panes (.panes &gt; *), rows (.row), and cards (.card), and the
        corners of buttons (.button) and fields (.field). Text, sizes, and places stay as they are, and a background
        stays light or dark enough to read on. A rule inside another is left out. Pictures are PNG, JPEG, or WebP.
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
    </Group>
  );
}
