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

interface Shortcut {
  /** Empty for the heading of a group. */
  readonly keys: string;
  readonly action: string;
}

export function ShortcutTable({ shortcuts }: { readonly shortcuts: readonly Shortcut[] }) {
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
