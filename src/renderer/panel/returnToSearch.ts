import { currentFocus, isBesideField } from "../controls/focus";

/**
 * Puts the focus into the search field, whose text is typed over, unless another text or a sheet has it, or somebody is at a
 * form whose fields they type in.
 */
export function returnToSearch(): void {
  const { editing, modal, search } = currentFocus();
  if (!modal && !(editing && !search) && !isBesideField()) goToSearch();
}

/** For the button that gives up such a form. */
export function giveUpForSearch(action: () => void): () => void {
  return () => {
    action();
    goToSearch();
  };
}

function goToSearch(): void {
  const field = document.querySelector<HTMLInputElement>(".search-field");
  field?.focus();
  field?.select();
}

/** After a click, Enter is for the result. Whoever came by keyboard stays, since a second Space would type over the search. */
export function returnAfterClick(): void {
  if (!document.activeElement?.matches(":focus-visible")) returnToSearch();
}

/** For a button that stays where it is. */
export function clickThenSearch(action: () => void): () => void {
  return () => {
    action();
    returnAfterClick();
  };
}

/** For a control after which one types on, or which goes away and would take the focus with it. */
export function thenSearch(action: () => void): () => void {
  return () => {
    action();
    returnToSearch();
  };
}
