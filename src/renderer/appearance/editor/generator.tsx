import { useState } from "react";
import { percent } from "../../../core/appearance/themeTexts";
import { Button } from "../../controls/controls";
import { Slider } from "../../controls/slider";
import { send } from "../send";
import { ColorWell } from "./colorWell";
import { Group } from "./group";
import { PictureButton } from "./pictureButton";
import { makeLooksFrom } from "./pictures/chosenPictures";

interface GeneratorProps {
  readonly seed: string;
  readonly session: number;
}

/** Creates the light and dark colours of a theme from one colour or a picture. */
export function Generator({ seed, session }: GeneratorProps) {
  const [color, setColor] = useState(seed);
  const [tint, setTint] = useState(0.35);
  return (
    <Group label="Generate from one color" symbol="wand.and.stars">
      <div className="generator">
        <ColorWell
          large
          label="Color"
          description="Both looks are laid out around it"
          value={color}
          onPick={setColor}
        />
        <Slider title="Background tint" value={tint} range={[0, 1, 0.05]} valueText={percent} onChange={setTint} />
        <div className="button-row">
          <PictureButton onChoose={file => makeLooksFrom(file, tint, session)}>From a picture…</PictureButton>
          <Button kind="primary" onClick={() => send("generate", color, tint)}>
            Make both looks
          </Button>
        </div>
        <p className="caption">
          Pick one color: Tessan lays out both looks around it, with every text color readable on every background. From
          a picture… uses the picture's main color, with the same background tint.
        </p>
      </div>
    </Group>
  );
}
