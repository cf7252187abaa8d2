import { type FormEvent, useLayoutEffect, useRef } from "react";

/**
 * Whatever is typed where all was well, and brings a problem, is marked as wrong for as long as there is one. Once another
 * field has been typed in, the next problem may be of either, and marks none.
 */
export function useWrongField(problem: string | null, problemID: string): (event: FormEvent) => void {
  const typedIn = useRef<readonly EventTarget[]>([]);

  useLayoutEffect(() => {
    const [field, other] = typedIn.current;
    if (problem === null || other || !(field instanceof Element)) return undefined;
    field.setAttribute("aria-invalid", "true");
    field.setAttribute("aria-describedby", problemID);
    return () => {
      field.removeAttribute("aria-invalid");
      field.removeAttribute("aria-describedby");
    };
  }, [problem, problemID]);

  return ({ target }) => {
    const before = problem === null ? [] : typedIn.current;
    typedIn.current = [...before.filter(each => each !== target), target];
  };
}
