import { type ComponentProps, type HTMLAttributes, type RefObject, useRef } from "react";
import { classes } from "./controls";
import { trapTab } from "./focus";
import { Overlay } from "./overlay";

interface SheetProps
  extends Omit<HTMLAttributes<HTMLElement>, "className" | "tabIndex">,
    Pick<ComponentProps<typeof Overlay>, "label" | "keys" | "firstFocus" | "onOutside"> {
  readonly class: string;
  readonly ref?: RefObject<HTMLElement | null>;
}

/** A card over the window. Tab stays in it, and it has the focus itself unless something in it is to have it first. */
export function Sheet(props: SheetProps) {
  const { ref, class: name, label, keys, firstFocus, onOutside, onKeyDown, ...rest } = props;
  const own = useRef<HTMLElement>(null);
  const sheet = ref ?? own;
  return (
    <Overlay {...{ label, keys, onOutside }} firstFocus={firstFocus ?? sheet}>
      <article
        {...rest}
        ref={sheet}
        className={classes("sheet", name)}
        tabIndex={-1}
        onKeyDown={event => {
          trapTab(event, sheet.current);
          onKeyDown?.(event);
        }}
      />
    </Overlay>
  );
}
