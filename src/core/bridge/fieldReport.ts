/** What has the focus in a page. It decides which keys the main process takes and whether the panel may hide. */
export interface FieldReport {
  /** A text field has the focus. */
  readonly editing: boolean;
  /** That field is empty, or no text field has the focus. */
  readonly textEmpty: boolean;
  /** Somebody has typed in that field, and Escape takes it back before it does anything else. */
  readonly changed: boolean;
  /** A sheet or dialog of the page is open. */
  readonly modal: boolean;
  /** A button or another control without text has the focus. */
  readonly control: boolean;
  /** The focus is in the search field. */
  readonly search: boolean;
  /** A menu of the page is open and has all keys to itself. */
  readonly menu: boolean;
  /** The arrow keys choose within the control that has the focus. */
  readonly arrows: boolean;
}
