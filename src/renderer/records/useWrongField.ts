import { type FormEvent, useLayoutEffect, useRef } from "react";

/** Whatever is typed where all was well, and brings a problem, is marked as wrong for as long as that stands. */
export function useWrongField(problem: string | null, problemID: string): (event: FormEvent) => void {
  const typedIn = useRef<Element>(null);
  const before = useRef(problem);

  useLayoutEffect(() => {
    const field = before.current === null && problem !== null ? typedIn.current : null;
    before.current = problem;
    field?.setAttribute("aria-invalid", "true");
    field?.setAttribute("aria-describedby", problemID);
    return () => {
      field?.removeAttribute("aria-invalid");
      field?.removeAttribute("aria-describedby");
    };
  }, [problem, problemID]);

  return ({ target }) => {
    typedIn.current = target as Element;
  };
}
