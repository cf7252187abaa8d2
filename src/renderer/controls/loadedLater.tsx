import { type ComponentType, useEffect, useState } from "react";
import { useModal } from "./focus";

interface Part<Props> {
  /** Null until the sheet's code is loaded. */
  Sheet: ComponentType<Props> | null;
  bring(): Promise<void>;
}

const parts: Pick<Part<never>, "bring">[] = [];

/**
 * Sheet whose code is loaded after the page has started. If the user opens it earlier, it appears as soon as the code
 * is loaded.
 */
export function loadedLater<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  const part = partOf(load);
  parts.push(part);
  return props => <Later part={part} props={props} />;
}

function partOf<Props>(load: () => Promise<ComponentType<Props>>): Part<Props> {
  let loading: Promise<void> | null = null;
  const part: Part<Props> = {
    Sheet: null,
    bring() {
      loading ??= load().then(loaded => {
        part.Sheet = loaded;
      });
      return loading;
    },
  };
  return part;
}

export async function loadParts(): Promise<void> {
  await Promise.all(parts.map(part => part.bring()));
}

function Later<Props extends object>({ part, props }: { readonly part: Part<Props>; readonly props: Props }) {
  const { Sheet } = part;
  const isMissing = Sheet === null;
  const [, draw] = useState(isMissing);
  useModal(isMissing);
  useEffect(() => {
    if (isMissing) void part.bring().then(() => draw(false));
  }, [isMissing, part]);
  return Sheet && <Sheet {...props} />;
}
