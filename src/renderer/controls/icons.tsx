import { useState } from "react";
import type { SymbolName } from "../../core/bridge/symbols";
import { DRAWINGS } from "./drawings";

interface IconProps {
  readonly name: SymbolName;
  /** Size in pixels. Default: the height of the text beside the icon. */
  readonly size?: number;
  readonly class?: string;
  /** Text for screen readers. Without a label they skip the icon. */
  readonly label?: string;
}

export function Icon({ name, size, class: extra = "", label }: IconProps) {
  return (
    <svg
      className={`icon ${extra}`}
      width={size ?? "1em"}
      height={size ?? "1em"}
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      strokeLinecap="round"
      strokeLinejoin="round"
      role={label && "img"}
      aria-label={label}
      aria-hidden={!label}
    >
      {DRAWINGS[name]}
    </svg>
  );
}

/** Icon that fades from the old drawing to the new one when its name changes. */
export function SwapIcon({ name, ...size }: Pick<IconProps, "name" | "size">) {
  const [names, setNames] = useState([name]);
  if (names.at(-1) !== name) setNames([...names.slice(-1), name]);
  return (
    <span className="swap-icon">
      {names.map(shown => (
        <Icon key={shown} name={shown} class={shown === name ? "swap-icon-new" : "swap-icon-old"} {...size} />
      ))}
    </span>
  );
}
