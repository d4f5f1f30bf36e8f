import { useContext, useEffect, useState, type ReactNode } from "react";
import { View } from "react-native";
import {
  Extrapolation,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { SafeAreaInsetsContext } from "react-native-safe-area-context";
import { TASK_EVENTS } from "@/core/events";
import { taskManager } from "@/core/tasks/taskManager";
import { AnimatedView } from "@/ui/AnimatedView";
import { Check } from "@/ui/icons/check";
import { IcClose } from "@/ui/icons/icClose";
import { BoxShadow } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useSpoken } from "@/ui/useSpoken";
import { PointsPill } from "./PointsPill";

/** The task manager sends only `reward` and a task without a title. Other senders may say more. */
interface Completion {
  taskTitle?: string;
  points?: number;
  reward?: number;
  icon?: string;
  task?: { id: string; title?: string; media?: { icon?: string } };
}

const contentOf = ({ taskTitle, points, reward, icon, task }: Completion) => ({
  title: "Task Completed!",
  taskTitle: taskTitle || task?.title || "Task",
  points: points ?? reward ?? 0,
  icon: icon ?? task?.media?.icon,
});

type Content = ReturnType<typeof contentOf>;

const shownFor = 4000;
const fade = { duration: 300 };
const hidden = { offset: -100, scale: 0.8 };

/** Lays a toast over its children whenever a task is completed. */
export const TaskToastProvider = ({ children }: { children: ReactNode }) => (
  <View className="flex-1">
    {children}
    <TaskCompletionToast />
  </View>
);

function TaskCompletionToast() {
  const [content, setContent] = useState<Content | null>(null);
  useSpoken(content ? `${content.title} ${content.taskTitle}, +${content.points}` : "");
  const top = useContext(SafeAreaInsetsContext)?.top ?? 0;
  const offset = useSharedValue(hidden.offset);
  const opacity = useSharedValue(0);
  const scale = useSharedValue(hidden.scale);

  useEffect(() => {
    const show = (event: Completion) => {
      console.log("Task completed event received:", event);
      setContent(contentOf(event));
    };
    taskManager.eventEmitter.on(TASK_EVENTS.TaskCompleted, show);
    return () => void taskManager.eventEmitter.off(TASK_EVENTS.TaskCompleted, show);
  }, []);

  // New content cancels the timers of the old, so every toast gets its full time.
  useEffect(() => {
    if (!content) return;
    offset.set(hidden.offset);
    opacity.set(0);
    scale.set(hidden.scale);
    // These equal the springs of tension 100, friction 8 and of tension 120, friction 6.
    offset.set(withSpring(0, { stiffness: 447, damping: 25, mass: 1 }));
    scale.set(withSpring(1, { stiffness: 520, damping: 19, mass: 1 }));
    opacity.set(withTiming(1, fade));

    const leave = setTimeout(() => {
      offset.set(withTiming(hidden.offset, fade));
      opacity.set(withTiming(0, fade));
      scale.set(withTiming(hidden.scale, fade));
    }, shownFor);
    const clear = setTimeout(() => setContent(null), shownFor + fade.duration);
    return () => [leave, clear].forEach(clearTimeout);
  }, [content, offset, opacity, scale]);

  const motion = useAnimatedStyle(() => ({
    opacity: opacity.get(),
    transform: [{ translateY: offset.get() }, { scale: scale.get() }],
  }));
  const bar = useAnimatedStyle(() => ({
    transform: [
      { scaleX: interpolate(offset.get(), [hidden.offset, 0], [0, 1], Extrapolation.CLAMP) },
    ],
  }));

  if (!content) return null;
  return (
    <AnimatedView
      role="alert"
      pointerEvents="none"
      className="absolute inset-x-4 z-50 gap-1"
      style={[{ top: top + 10 }, motion]}
    >
      <View
        style={BoxShadow.sm}
        className="flex-row items-center gap-3 rounded-2xl border border-neutral-200 bg-white p-3"
      >
        <View className="size-10 items-center justify-center rounded-full bg-success-100">
          <Check className="size-5 text-success-700" />
        </View>
        <View className="flex-1">
          <ThemedText type="Body/SM/Semi-bold" className="text-neutral-900">
            {content.title}
          </ThemedText>
          <ThemedText type="Body/XSM/Regular" numberOfLines={1} className="text-neutral-600">
            {content.taskTitle}
          </ThemedText>
        </View>
        <PointsPill label={`+${content.points}`} />
        <IcClose className="size-4 text-neutral-500" />
      </View>
      <AnimatedView
        className="mx-4 h-0.5 rounded-full bg-success-500"
        style={[{ transformOrigin: "left" }, bar]}
      />
    </AnimatedView>
  );
}
