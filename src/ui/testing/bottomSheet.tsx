import { type BottomSheetProps } from "@gorhom/bottom-sheet";
import {
  createContext,
  useContext,
  useImperativeHandle,
  type ComponentType,
  type Ref,
} from "react";
import { ScrollView, View } from "react-native";
import { makeMutable } from "react-native-reanimated";

/**
 * Replaces @gorhom/bottom-sheet in Jest, which has no layout or gestures. An open sheet renders its
 * handle, content and footer at once, and closes without an animation.
 */
const SheetContext = createContext({ close: () => {} });

/** Set it to false in a test to have sheets ignore `close`, as the library does before their layout. */
export const layout = { isDone: true };

export default function BottomSheet({
  ref,
  handleComponent,
  footerComponent,
  children,
  onClose,
}: BottomSheetProps & { ref?: Ref<{ close: () => void }> }) {
  const Head = handleComponent as ComponentType | undefined;
  const Footer = footerComponent as ComponentType | undefined;
  const methods = { close: () => layout.isDone && onClose?.(), expand: () => {} };
  useImperativeHandle(ref, () => methods);
  return (
    <SheetContext value={methods}>
      {Head && <Head />}
      {children}
      {Footer && <Footer />}
    </SheetContext>
  );
}

export const useBottomSheet = () => useContext(SheetContext);
export const useBottomSheetInternal = () => ({ animatedKeyboardState: makeMutable({}) });
export const BottomSheetFooter = View;
export const BottomSheetScrollView = ScrollView;
