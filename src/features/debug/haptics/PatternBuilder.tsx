import { useState } from "react";
import { copyToClipboard } from "@/core/clipboard";
import { haptic, type HapticPatternStep } from "@/core/haptics";
import { Input } from "@/ui/Input";
import { MonoText } from "@/ui/MonoText";
import { toast } from "@/ui/toast/toast";
import { Action, Label, Line, Note, Section, SmallButton, Spread, Wrap } from "../widgets";
import { hapticKinds, parseDelay, stepsToCode } from "./pattern";

export function PatternBuilder() {
  const [steps, setSteps] = useState<HapticPatternStep[]>([
    { type: "light" },
    { delay: 100, type: "medium" },
    { delay: 200, type: "success" },
  ]);
  const code = stepsToCode(steps);
  const copy = () =>
    copyToClipboard(code).then(
      () => toast.success("Copied", "Pattern code copied to clipboard"),
      (error: unknown) => console.warn("Failed to copy the pattern", error),
    );

  return (
    <Section title="Pattern builder">
      <Wrap>
        <SmallButton
          label="▶ Play"
          tone="primary"
          className="grow"
          onPress={() => void haptic.pattern(steps)}
        />
        <SmallButton label="Copy code" onPress={() => void copy()} />
        <SmallButton label="Reset" onPress={() => setSteps([{ type: "light" }])} />
      </Wrap>
      {steps.map((step, index) => (
        <StepRow
          key={index}
          step={step}
          index={index}
          onChange={(changed) => setSteps(steps.map((old, i) => (i === index ? changed : old)))}
          onRemove={() => setSteps(steps.filter((_, i) => i !== index))}
        />
      ))}
      <Action
        label="+ Add step"
        variant="outline"
        className="border-dashed"
        onPress={() => setSteps([...steps, { delay: 100, type: "light" }])}
      />
      <MonoText selectable className="rounded-lg bg-neutral-900 p-3 text-white">
        {code}
      </MonoText>
    </Section>
  );
}

interface StepRowProps {
  step: HapticPatternStep;
  index: number;
  onChange: (step: HapticPatternStep) => void;
  onRemove: () => void;
}

function StepRow({ step, index, onChange, onRemove }: StepRowProps) {
  const position = index + 1;
  return (
    <Note>
      <Spread>
        <Label>#{position}</Label>
        <Line className="grow">delay (ms)</Line>
        <Input
          aria-label={`Delay of step ${position}`}
          keyboardType="number-pad"
          placeholder="0"
          className="h-10 w-16 px-2 text-right"
          value={String(step.delay ?? 0)}
          onChangeText={(text) => onChange({ ...step, delay: parseDelay(text) })}
        />
        <SmallButton
          label="✕"
          tone="danger"
          aria-label={`Remove step ${position}`}
          onPress={onRemove}
        />
      </Spread>
      <Wrap className="pt-1">
        {hapticKinds.map((type) => (
          <SmallButton
            key={type}
            label={type}
            aria-selected={type === step.type}
            {...(type === step.type ? { tone: "primary" } : { className: "bg-white" })}
            onPress={() => onChange({ ...step, type })}
          />
        ))}
      </Wrap>
    </Note>
  );
}
