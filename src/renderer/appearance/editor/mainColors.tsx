import { useState } from "react";
import type { ColorRow } from "../../../core/appearance/appearanceView";
import type { Scheme } from "../../../core/appearance/theme";
import { send } from "../send";
import { ColorWell } from "./colorWell";
import { Contrast } from "./contrast";
import { Group } from "./group";
import { HexField } from "./hexField";

interface MainColorsProps {
  readonly colors: readonly ColorRow[];
  readonly scheme: Scheme;
}

export function MainColors({ colors, scheme }: MainColorsProps) {
  const [explanation, explain] = useState<string | null>(null);
  return (
    <Group label="Colors" symbol="swatchpalette">
      <div className="main-colors">
        {colors.map(color => (
          <MainColor
            key={scheme + color.key}
            color={color}
            scheme={scheme}
            onLookedAt={() => explain(`${color.label}: ${color.hint}`)}
          />
        ))}
      </div>
      <p className="caption">{explanation ?? "The figure beside a color is its contrast where it reads worst."}</p>
    </Group>
  );
}

interface MainColorProps {
  readonly color: ColorRow;
  readonly scheme: Scheme;
  /** Explains the colour. Called when the pointer or the focus reaches it. */
  readonly onLookedAt: () => void;
}

function MainColor({ color, scheme, onLookedAt }: MainColorProps) {
  const { key, label, description, value } = color;
  const change = (text: string) => send("setColor", scheme, key, text);
  return (
    <fieldset className="main-color" onPointerEnter={onLookedAt} onFocus={onLookedAt}>
      <ColorWell large label={label} description={description} value={value} onPick={change} />
      <span>{label}</span>
      <HexField label={label} value={value} onPick={change} />
      <Contrast color={color} />
    </fieldset>
  );
}
