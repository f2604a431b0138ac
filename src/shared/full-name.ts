interface Contact {
  firstName?: string | null | undefined
  lastName?: string | null | undefined
}

/** A person's name as far as it is known. For couriers, who need both names, "N/A" stands for one that isn't. */
export function fullName({ firstName, lastName }: Contact): string {
  return [firstName, lastName].filter(name => name && name !== 'N/A').join(' ')
}
