/**
 * Describes what has the focus in a page. The main process uses it to decide which keys it handles and whether the
 * panel may hide.
 */
export interface FieldReport {
  /** True if a text field has the focus. */
  readonly editing: boolean;
  /** True if the focused text field is empty, or if no text field has the focus. */
  readonly textEmpty: boolean;
  /** True if Escape restores the old text of the focused field. Escape then doesn't close anything. */
  readonly changed: boolean;
  /** True if a sheet or dialog of the page is open. */
  readonly modal: boolean;
  /** True if a button or another control without text has the focus. */
  readonly control: boolean;
  /** True if the search field has the focus. */
  readonly search: boolean;
  /** True if a menu of the page is open. The menu then handles all keys. */
  readonly menu: boolean;
  /** True if the focused control uses the arrow keys itself. */
  readonly arrows: boolean;
}
