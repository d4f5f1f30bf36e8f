/** A one-line input as wide as its text. `AtomInput` shows what an atom holds. */
export {
  OverlaidInput as GrowingInput,
  OverlaidAtomInput as AtomInput,
  type GrowingInputProps,
} from "./overlaidInput";
