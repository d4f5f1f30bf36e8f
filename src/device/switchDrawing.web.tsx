import { type SwitchDrawingProps } from "./switchDrawing";

/** Browsers have no native switch, so this one imitates a phone's size and timing. */
export const SwitchDrawing = ({ value, colors }: SwitchDrawingProps) => (
  <div
    style={{
      boxSizing: "border-box",
      width: 51,
      height: 31,
      padding: 2,
      borderRadius: 16,
      backgroundColor: colors[`${value}`],
      transition: "background-color 200ms",
    }}
  >
    <div
      style={{
        width: 27,
        height: 27,
        borderRadius: 14,
        backgroundColor: "#fff",
        boxShadow: "0 2px 4px rgb(0 0 0 / 0.2)",
        transform: `translateX(${value ? 20 : 0}px)`,
        transition: "transform 200ms",
      }}
    />
  </div>
);
