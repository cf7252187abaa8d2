import type { HelpShortcut } from "../../core/controls/shortcut";
import { Card } from "./controls";

interface KeyHintProps {
  readonly keys: string;
  readonly label?: string;
}

export function KeyHint({ keys, label }: KeyHintProps) {
  return (
    <span className="key-hint">
      <kbd className="key-cap">{keys}</kbd>
      {label}
    </span>
  );
}

export function ShortcutTable({ shortcuts }: { readonly shortcuts: readonly HelpShortcut[] }) {
  return (
    <Card radius={10} class="shortcuts">
      {shortcuts.map(({ keys, action }) =>
        keys ? (
          <KeyHint key={keys + action} keys={keys} label={action} />
        ) : (
          <h4 key={action} className="section-label">
            {action}
          </h4>
        ),
      )}
    </Card>
  );
}
