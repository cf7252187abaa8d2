import { currentFocus, isBesideField } from "../controls/focus";

/**
 * Moves the focus to the search field and selects its text. Does nothing while the user is in another text field, a
 * form or a sheet.
 */
export function returnToSearch(): void {
  const { editing, modal, search } = currentFocus();
  if (!modal && !(editing && !search) && !isBesideField()) goToSearch();
}

/** Creates a click handler for a button that cancels a form. The focus then returns to the search field. */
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

/**
 * Returns the focus to the search field after a mouse click. After a key press, the button keeps it, because a second
 * Space would overwrite the search text.
 */
export function returnAfterClick(): void {
  if (!document.activeElement?.matches(":focus-visible")) returnToSearch();
}

/**
 * Creates a click handler for a button that stays visible. The focus returns to the search field after a mouse click
 * only.
 */
export function clickThenSearch(action: () => void): () => void {
  return () => {
    action();
    returnAfterClick();
  };
}

/** Creates a click handler that moves the focus back to the search field, even if the button was pressed with a key. */
export function thenSearch(action: () => void): () => void {
  return () => {
    action();
    returnToSearch();
  };
}
