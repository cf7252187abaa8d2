import { createContext, type ReactNode, useContext, useId } from "react";

const Owner = createContext<string | null>(null);

interface WhoseProps {
  /** Short text that identifies the row, such as "SO-1041, Anna Reyes". */
  readonly name: string;
  readonly children: ReactNode;
}

/**
 * Wraps one of several similar rows. Screen readers then add the row's name to its buttons, as in "Mark picked up
 * SO-1041".
 */
export function Whose({ name, children }: WhoseProps) {
  const id = useId();
  return (
    <Owner value={id}>
      {children}
      <span id={id} hidden>
        {name}
      </span>
    </Owner>
  );
}

/** Attributes that add the name of the surrounding row to a control's name, for screen readers. */
export function useWhose(): { readonly id?: string; readonly "aria-labelledby"?: string } {
  const owner = useContext(Owner);
  const id = useId();
  return owner === null ? {} : { id, "aria-labelledby": `${id} ${owner}` };
}
