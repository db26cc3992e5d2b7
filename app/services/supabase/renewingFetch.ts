import { addressOf, netFetch } from './netFetch';

/**
 * Asks once more, with another token, where the backend refuses the one that was sent: since the sign-in the tablet's
 * clock may have been changed, and then nobody here knows when its token ends. Nothing was done for a refused one.
 */
export function renewingFetch(renew: (refused: string) => Promise<string | null>): typeof fetch {
  return async (input, init) => {
    const url = addressOf(input);
    const answer = await netFetch(url, init);
    if (answer.status !== 401) return answer;
    const headers = new Headers(init?.headers);
    const refused = (headers.get('authorization') ?? '').replace(/^Bearer /, '');
    const token = await renew(refused);
    if (!token || token === refused) return answer;
    headers.set('authorization', `Bearer ${token}`);
    return netFetch(url, { ...init, headers });
  };
}
