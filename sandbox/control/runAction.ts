import { Refusal, type World } from "../world";
import { PERSON, type Field } from "./actions";

export function optionsOf(world: World, field: Exclude<Field, string>): readonly string[] {
  if (field === PERSON) return world.people.map(({ email }) => email);
  return typeof field === "function" ? field() : field;
}

/** Runs the action with this label. A field that is left out takes its default or first option. */
export async function runAction(world: World, label: string, given: Record<string, string> = {}) {
  const found = world
    .services()
    .flatMap(({ controls }) => controls?.actions ?? [])
    .find((one) => one.label === label);
  if (!found) throw new Refusal(404, `There is no action "${label}"`);

  const values = Object.entries(found.fields).map(([name, field]) => {
    if (typeof field === "string") return [name, given[name] ?? field];
    const options = optionsOf(world, field);
    const value = given[name] ?? options[0];
    if (value === undefined || !options.includes(value)) {
      throw new Refusal(400, `${name} must be one of: ${options.join(", ") || "(nothing yet)"}`);
    }
    return [name, field === PERSON ? world.people.find(({ email }) => email === value) : value];
  });
  const result = await found.run(Object.fromEntries(values));
  await world.settled();
  return typeof result === "string" ? result : "Done.";
}
