import { createEmitter } from "./events";

test("handlers can be added and removed during an emit", () => {
  const bus = createEmitter<{ tick: number; quiet: undefined }>();
  const received: string[] = [];
  const once = (tick: number) => {
    received.push(`once ${tick}`);
    bus.off("tick", once);
    bus.on("tick", late);
  };
  const late = (tick: number) => received.push(`late ${tick}`);
  bus.on("tick", once);
  bus.on("tick", (tick) => received.push(`always ${tick}`));
  bus.emit("quiet");
  bus.emit("tick", 1);
  bus.emit("tick", 2);
  expect(received).toEqual(["once 1", "always 1", "always 2", "late 2"]);
});

test("off removes one registration of a handler, or all handlers", () => {
  const bus = createEmitter<{ tick: undefined }>();
  const handler = jest.fn();
  bus.on("tick", handler);
  bus.on("tick", handler);
  bus.off("tick", jest.fn());
  bus.off("tick", handler);
  bus.emit("tick");
  expect(handler).toHaveBeenCalledTimes(1);
  bus.off("tick");
  bus.emit("tick");
  bus.on("tick", handler);
  bus.all.clear();
  bus.emit("tick");
  expect(handler).toHaveBeenCalledTimes(1);
});
