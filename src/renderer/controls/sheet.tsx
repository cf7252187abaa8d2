import { type ComponentProps, type HTMLAttributes, type RefObject, useRef } from "react";
import { classes } from "./controls";
import { trapTab } from "./focus";
import { type LeaveProps, useLeaving } from "./leaving";
import { Overlay } from "./overlay";

interface SheetProps
  extends Omit<HTMLAttributes<HTMLElement>, "className" | "tabIndex">,
    Pick<ComponentProps<typeof Overlay>, "label" | "keys" | "firstFocus" | "onOutside">,
    LeaveProps {
  readonly class: string;
  readonly ref?: RefObject<HTMLElement | null>;
  /** Called on Ctrl+Enter. */
  readonly confirm?: () => void;
}

/**
 * Card in front of the dimmed window. Tab stays inside and Escape closes it. Without `firstFocus`, the card itself has
 * the focus at first.
 */
export function Sheet(props: SheetProps) {
  const { ref, class: name, label, keys, firstFocus, onOutside, onKeyDown, ...others } = props;
  const { leave, holdsWork, confirm = null, onKeyDownCapture, onMouseDownCapture, ...rest } = others;
  const own = useRef<HTMLElement>(null);
  const sheet = ref ?? own;
  const leaving = useLeaving({ leave, holdsWork });
  return leaving.around(
    <Overlay {...{ label, keys, onOutside }} firstFocus={firstFocus ?? sheet}>
      <article
        aria-label="Contents"
        {...rest}
        ref={sheet}
        className={classes("sheet", name)}
        tabIndex={-1}
        onMouseDownCapture={event => {
          leaving.goOn(event);
          onMouseDownCapture?.(event);
        }}
        onKeyDownCapture={event => {
          leaving.goOn(event);
          onKeyDownCapture?.(event);
        }}
        onInputCapture={leaving.goOn}
        onKeyDown={event => {
          trapTab(event, sheet.current);
          onKeyDown?.(event);
          if (!event.isPropagationStopped()) leaving.takeKey(event, confirm);
        }}
      />
    </Overlay>,
  );
}
