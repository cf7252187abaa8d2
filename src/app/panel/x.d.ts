export declare const b = 1;
export declare const c: boolean;
