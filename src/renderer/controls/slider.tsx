import { type CSSProperties, useEffectEvent, useLayoutEffect, useRef } from "react";
import { classes, textWidth } from "./controls";
import { useEditable } from "./useEditable";
import { useWhose } from "./whose";

interface SliderProps {
  readonly title: string;
  readonly value: number;
  readonly range: readonly [minimum: number, maximum: number, step: number];
  /** Displayed value. A function gets the current position while the user drags the slider. */
  readonly valueText: string | ((value: number) => string);
  readonly disabled?: boolean;
  readonly width?: number;
  readonly class?: string;
  /** Called at every step while the user drags the slider. */
  readonly onChange?: (value: number) => void;
  /** Called with the final value when the user releases the slider. */
  readonly onRelease?: (value: number) => void;
}

export function Slider(props: SliderProps) {
  const { title, range, valueText, disabled, width, onChange, onRelease } = props;
  const [minimum, maximum, step] = range;
  const input = useRef<HTMLInputElement>(null);
  const [text, edit] = useEditable(String(props.value), moved => onChange?.(Number(moved)));
  const value = Number(text);
  const shown = typeof valueText === "string" ? valueText : valueText(value);

  // Uses the browser's "change" event, which fires on release. React's `onChange` fires at every step.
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
