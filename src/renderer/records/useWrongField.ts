import { type FormEvent, useLayoutEffect, useRef } from "react";

/**
 * Marks a field as invalid for screen readers if typing in it caused `problem`. Marks none if several fields may be the
 * cause.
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
