import { type CSSProperties, useState } from "react";
import { TEXT_SIZES } from "../../core/appearance/appearanceSettings";
import { percent } from "../../core/appearance/themeTexts";
import { whenAnswered } from "../bridge/bridge";
import { Slider } from "../controls/slider";
import { send } from "./send";

/** Slider for the text size. The size changes only on release, because the slider would move away from the pointer. */
export function TextSize({ textSize }: { readonly textSize: number }) {
  const [dragged, setDragged] = useState<number | null>(null);

  function release(size: number) {
    send("setAccess", "textSize", size);
    whenAnswered(() => setDragged(null));
  }

  return (
    <div className="text-size">
      <Slider
        title="Text size"
        class="setting"
        value={textSize}
        range={TEXT_SIZES}
        valueText={percent}
        onChange={setDragged}
        onRelease={release}
      />
      <p style={{ "--text-size": dragged ?? textSize } as CSSProperties}>Names and prices are this large.</p>
    </div>
  );
}
