import { Field } from "@/ui/Field";
import { Input } from "@/ui/Input";
import { type PropsOf } from "@/ui/props";

export const TextField = ({ label, ...input }: { label: string } & PropsOf<typeof Input>) => (
  <Field label={label}>
    <Input aria-label={label} placeholder={label} autoCorrect={false} {...input} />
  </Field>
);
