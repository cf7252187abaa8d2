import { type CSSProperties, useEffectEvent, useLayoutEffect, useRef } from "react";
import { classes, textWidth } from "./controls";
import { useEditable } from "./useEditable";
import { useWhose } from "./whose";

interface SliderProps {
  readonly title: string;
  readonly value: number;
  /** The least and the greatest value, and the step between two. */
  readonly range: readonly [minimum: number, maximum: number, step: number];
  /** The value as it is read. It may follow the slider's own while that is dragged. */
  readonly valueText: string | ((value: number) => string);
  readonly disabled?: boolean;
  readonly width?: number;
  readonly class?: string;
  /** Gets each step while it is dragged. */
  readonly onChange?: (value: number) => void;
  /** Gets what it was dragged to, once it is let go. */
  readonly onRelease?: (value: number) => void;
}

export function Slider(props: SliderProps) {
  const { title, range, valueText, disabled, width, onChange, onRelease } = props;
  const [minimum, maximum, step] = range;
  const input = useRef<HTMLInputElement>(null);
  const [text, edit] = useEditable(String(props.value), moved => onChange?.(Number(moved)));
  const value = Number(text);
  const shown = typeof valueText === "string" ? valueText : valueText(value);

  // React's own `onChange` is for each step.
  const release = useEffectEvent(() => onRelease?.(Number(input.current?.value)));
  useLayoutEffect(() => {
    const slider = input.current;
    slider?.addEventListener("change", release);
    return () => slider?.removeEventListener("change", release);
  }, []);

  return (
    <label className={classes("slider", props.class)}>
      <span>{title}</span>
      <span className="slider-field" style={{ width: textWidth(width) }}>
        <input
          {...useWhose()}
          ref={input}
          type="range"
          min={minimum}
          max={maximum}
          step={step}
          value={text}
          disabled={disabled}
          aria-label={title}
          aria-valuetext={shown}
          style={{ "--part": (value - minimum) / (maximum - minimum) } as CSSProperties}
          onChange={event => edit(event.currentTarget.value)}
        />
        <span className="figure">{shown}</span>
      </span>
    </label>
  );
}
