/** The card in the field. It lives as long as the field and goes nowhere but to the local backend. */
export interface CardText {
  number: string;
  expiry: string;
  cvc: string;
  postalCode: string;
}

export const EMPTY_CARD: CardText = { number: '', expiry: '', cvc: '', postalCode: '' };

export const TEST_CARDS = [
  { name: 'Succeeds', number: '4242 4242 4242 4242' },
  { name: 'Foreign', number: '4000 0082 6000 0000' },
  { name: 'Declined', number: '4000 0000 0000 0002' },
];

const digitsOf = (text: string, most: number) => text.replaceAll(/\D/g, '').slice(0, most);

/** What the field shows of the text typed into it. */
export const FORMATS: Record<keyof CardText, (typed: string) => string> = {
  number: (typed) => digitsOf(typed, 16).replaceAll(/(\d{4})(?=\d)/g, '$1 '),
  expiry: (typed) => digitsOf(typed, 4).replace(/^(\d\d)(?=\d)/, '$1/'),
  cvc: (typed) => digitsOf(typed, 4),
  postalCode: (typed) => typed.slice(0, 10),
};

/** Only test cards count as complete: a real number must not leave the page. */
export function isComplete({ number, expiry, cvc, postalCode }: CardText): boolean {
  const isTestCard = TEST_CARDS.some((card) => card.number === number);
  return isTestCard && /^(?:0[1-9]|1[0-2])\/\d\d$/.test(expiry) && cvc.length >= 3 && postalCode.length >= 5;
}

let current = EMPTY_CARD;

export function keepTypedCard(card: CardText): void {
  current = card;
}

export function typedCard() {
  if (!isComplete(current)) throw new Error('Your card details are incomplete.');
  const [month, year] = current.expiry.split('/');
  return {
    number: current.number.replaceAll(' ', ''),
    exp_month: Number(month),
    exp_year: 2000 + Number(year),
    cvc: current.cvc,
    postal_code: current.postalCode,
  };
}
