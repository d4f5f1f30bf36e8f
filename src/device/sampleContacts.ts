import type { AddressBookEntry } from "./addressBook";

/** The address book of the browser and of tests. The numbers are reserved for fiction. */
export const sampleContacts: AddressBookEntry[] = [
  { id: "1", name: "Amara Diallo", phones: [{ number: "+1 202 555 0101" }] },
  { id: "2", name: "Carlos Mendes", phones: [{ number: "+1 202 555 0102" }] },
  { id: "3", name: "Dentist (email only)", phones: [] },
  { id: "4", name: "Grandma", phones: [{ number: "+44 20 7946 0104" }] },
  {
    id: "5",
    name: "Maximiliane von Hohenberg-Lichtenstein",
    phones: [{ number: "+1 202 555 0105" }, { number: "+1 202 555 0106" }],
  },
  { id: "6", name: "Priya Raman", phones: [{ number: "(202) 555-0107" }] },
  { id: "7", name: "林志豪", phones: [{ number: "+1 202 555 0108" }] },
];
