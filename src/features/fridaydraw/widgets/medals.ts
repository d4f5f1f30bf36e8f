const medals = ["🥇", "🥈", "🥉"];

export const medalOf = (rankIndex: number) => medals[rankIndex - 1] ?? "🌱";
