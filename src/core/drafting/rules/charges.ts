export type ChargeName = "discount" | "tax" | "delivery" | "assemblyFee";
