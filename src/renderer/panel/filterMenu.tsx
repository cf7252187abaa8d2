import type { Choice } from "../../core/controls/choice";
import { Dropdown } from "../controls/controls";
import { returnToSearch } from "./returnToSearch";

interface FilterMenuProps<Value extends string> {
  readonly title: string;
  readonly width: number;
  readonly value: Value;
  readonly options: readonly Choice<Value>[];
  readonly onChange: (value: Value) => void;
}

/** Menu that filters the list below. Closing it returns the focus to the search field. */
export function FilterMenu<Value extends string>(props: FilterMenuProps<Value>) {
  return <Dropdown {...props} showsTitle={false} small onClosed={returnToSearch} />;
}
