import type { Frame, View } from "./protocol";
import { flatten, textsIn } from "./views";

/** Views that show something by themselves. */
const content = /^RCTText$|TextInput|Image|Svg|WebView|Camera|ProgressBar/;

const isScrollView = ({ name }: View) => name.includes("ScrollView");

/** A folded section has no height on purpose. */
const isFolded = ({ props }: View) => props.height === 0 || props.maxHeight === 0;

/** The texts that need room in a view. Those placed absolutely don't, unless it scrolls and so clips them. */
function textsNeedingRoom(view: View): string[] {
  if (view.name === "RCTText" || isScrollView(view)) return textsIn([view]).filter(Boolean);
  return view.children
    .filter((child) => child.props.position !== "absolute" && !isFolded(child))
    .flatMap(textsNeedingRoom);
}

function collapsedTexts(view: View, frames: Record<number, Frame>): string[] {
  const height = frames[view.tag]?.[3];
  if (height === undefined || isFolded(view)) return [];
  const texts = height < 1 ? textsNeedingRoom(view) : [];
  return texts.length > 0 ? texts : view.children.flatMap((child) => collapsedTexts(child, frames));
}

export const showsErrorBoundary = (views: View[]) => textsIn(views).includes("Reload app");

/** Says what is wrong with the screen that is showing, or gives undefined. */
export function screenFault(views: View[], frames: Record<number, Frame>) {
  if (showsErrorBoundary(views)) return `The error boundary shows: ${textsIn(views).join(" | ")}`;

  // Navigators nest, so the first of these holds every header and the last one only the route's own views.
  const screens = flatten(views).filter(({ name }) => name === "RNSScreen");
  if (!flatten(screens.slice(-1)).some(({ name }) => content.test(name))) {
    return "The screen is blank";
  }
  const collapsed = collapsedTexts(screens[0]!, frames);
  return collapsed.length > 0
    ? `Content has no height: ${collapsed.slice(0, 4).join(" | ")}`
    : undefined;
}
