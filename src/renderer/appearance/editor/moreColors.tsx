import type { ExtraColorRow } from "../../../core/appearance/appearanceView";
import type { Scheme } from "../../../core/appearance/theme";
import { Button } from "../../controls/controls";
import { send } from "../send";
import { ColorWell } from "./colorWell";
import { Contrast } from "./contrast";
import { Group } from "./group";
import { HexField } from "./hexField";

interface MoreColorsProps {
  readonly colors: readonly ExtraColorRow[];
  readonly scheme: Scheme;
}

export function MoreColors({ colors, scheme }: MoreColorsProps) {
  return (
    <Group label="More colors" symbol="paintpalette">
      <p className="caption">
        Each one is Automatic, worked out from the colors above, until you set it. Set colors can be translucent
        (#rrggbbaa).
      </p>
      {colors.map(color => (
        <MoreColor key={scheme + color.key} color={color} scheme={scheme} />
      ))}
    </Group>
  );
}

function MoreColor({ color, scheme }: { readonly color: ExtraColorRow; readonly scheme: Scheme }) {
  const { key, label, hint, description, value, swatch, isAutomatic, automaticNote } = color;
  const alpha = value.slice(swatch.length);
  const change = (text: string) => send("setColor", scheme, key, text);
  return (
    <div className="more-color" title={hint} data-place tabIndex={-1}>
      <ColorWell {...{ label, description }} value={swatch} shown={value} onPick={picked => change(picked + alpha)} />
      <p>
        {label}
        <span className="caption">{isAutomatic ? `Automatic: ${automaticNote}` : hint}</span>
      </p>
      <div>
        {!isAutomatic && (
          <Button small label={`Make ${label} automatic`} onClick={() => send("clearColor", scheme, key)}>
            Automatic
          </Button>
        )}
        <Contrast color={color} />
        <HexField label={label} value={value} onPick={change} />
      </div>
    </div>
  );
}
