/** Adds numbers to identical names, such as "Toe kick 8′, 2 of 3", so that all names differ. */
export function toldApart(names: readonly string[]): readonly string[] {
  return names.map((name, at) => {
    const places = names.flatMap((other, place) => (other === name ? place : []));
    return places.length === 1 ? name : `${name}, ${places.indexOf(at) + 1} of ${places.length}`;
  });
}
