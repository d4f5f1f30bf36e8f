import { Refusal, Reply, type Call } from "../../world";

interface Merchant {
  /** As a terminal reports it. */
  name: string;
  enrichedName?: string;
  category: string;
  /** A colour, and a white line drawing on a grid of 24. */
  icon?: [color: string, path: string];
  typicalCents: number;
}

export const merchants: Merchant[] = [
  {
    name: "LITTLE WREN CAFE 0412",
    enrichedName: "Little Wren Café",
    category: "Restaurants",
    icon: [
      "#8a5a00",
      "M5 9h11v5a5 5 0 0 1-5 5h-1a5 5 0 0 1-5-5ZM16 10h1a3 3 0 0 1 0 6h-1M9 4v2M12 4v2",
    ],
    typicalCents: 540,
  },
  {
    name: "GREENBASKET MKT SYDNEY",
    enrichedName: "Greenbasket Market",
    category: "Groceries",
    icon: ["#1b7a35", "M4 10h16l-2 9H6ZM8 10l3-5M16 10l-3-5M10 13.5v2M14 13.5v2"],
    typicalCents: 4_380,
  },
  {
    name: "HARBOURLINE TRANSIT",
    enrichedName: "Harbourline Transit",
    category: "Transport",
    icon: ["#1d4fa8", "M8 4h8a2 2 0 0 1 2 2v11H6V6a2 2 0 0 1 2-2ZM6 11h12M9 17l-2 3M15 17l2 3"],
    typicalCents: 420,
  },
  {
    name: "PAGE & PLUME BOOKSELLERS AND STATIONERS PTY LTD",
    category: "Books",
    typicalCents: 2_690,
  },
  {
    name: "TIDEWAVE*MUSIC",
    enrichedName: "Tidewave Music",
    category: "Subscriptions",
    icon: ["#212529", "M5 10v4M8.5 7v10M12 4v16M15.5 8v8M19 11v2"],
    typicalCents: 1_199,
  },
  {
    name: "NOODLE LANE",
    enrichedName: "Noodle Lane",
    category: "Restaurants",
    typicalCents: 3_150,
  },
];

export function spendDetailsOf(name: string, host: string | undefined) {
  const index = merchants.findIndex((known) => known.name === name);
  const merchant = merchants[index];
  return {
    merchantName: name,
    merchantCategory: merchant?.category,
    enrichedMerchantName: merchant?.enrichedName,
    enrichedMerchantIcon: merchant?.icon && `http://${host}/merchants/${index}.svg`,
  };
}

export function merchantIcon({ params }: Call) {
  const [color, path] = merchants[parseInt(params.file!)]?.icon ?? [];
  if (!path) throw new Refusal(404, "No such merchant");
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="160" height="160" viewBox="-8 -8 40 40"><circle cx="12" cy="12" r="20" fill="${color}"/><path d="${path}" fill="none" stroke="#fff" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round"/></svg>`;
  return new Reply(200, svg, { "content-type": "image/svg+xml" });
}
