import { TextField, type TextFieldProps } from "../kit/fields";

export const EmailField = (props: TextFieldProps) => (
  <TextField keyboardType="email-address" placeholder="user@example.com" {...props} />
);
