import { directoryShots, recordShots } from "../pages/recordShots";
import type { Shot } from "../shot";

export const SHOTS: readonly Shot[] = [...recordShots("customers", "construction"), ...directoryShots("customers")];
