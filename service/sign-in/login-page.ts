import { escapeHtml } from '../../src/shared/escape-html.ts';
import { browserPage } from '../../src/shared/sign-in/browser-page.ts';
import { PROVIDER_NAMES, type SignInProvider } from '../../src/shared/sign-in/providers.ts';
import type { Account, Login } from '../accounts/accounts.ts';

const STYLE = `<style>
  input {
    box-sizing: border-box; width: 100%; margin: 0 0 0.5rem; padding: 0.625rem 1rem; border: 1px solid #393939;
    border-radius: 8px; background: #111; color: inherit; font: inherit; text-align: center;
  }
  hr { margin: 1.25rem 0; border: 0; border-top: 1px solid #2a2a2a; }
  small { color: #a4a4a4; }
  a { color: #a4a4a4; }
</style>`;

interface LoginPage {
  readonly provider: SignInProvider;
  readonly title: string;
  readonly accounts: readonly Account[];
  /** Where the browser goes when the user thinks better of it. */
  readonly cancel: string;
}

/** Stands in for a login provider: whoever is asked to sign in there only says who they are. */
export function loginPage({ provider, title, accounts, cancel }: LoginPage): Response {
  const known = accounts.flatMap((account) =>
    account.logins.filter((login) => login.provider === provider).map(({ name }) => ({ name, account })),
  );
  const people = known.map(({ name, account: { username } }) => {
    const note = username && name !== `@${username}` ? ` <small>@${escapeHtml(username)}</small>` : '';
    return `<button name="name" value="${escapeHtml(name)}">Sign in as ${escapeHtml(name)}${note}</button>`;
  });
  const site = PROVIDER_NAMES[provider];
  const content = `
    <h1>${escapeHtml(title)}</h1>
    <p>This stands in for ${site} on your own computer. Nobody asks for a password: say who you are.</p>
    ${people.length > 0 ? `<form method="post">${people.join('')}</form><hr>` : ''}
    <form method="post">
      <input name="name" required maxlength="60" placeholder="Your name on ${site}" aria-label="Your name on ${site}" autofocus>
      <button class="main">Sign in</button>
    </form>
    <a href="${escapeHtml(cancel)}">Cancel</a>`;
  return new Response(browserPage(content, STYLE), { headers: { 'content-type': 'text/html; charset=utf-8' } });
}

/** Who the user said they are there, or null for nobody. */
export async function loginFrom(request: Request, provider: SignInProvider): Promise<Login | null> {
  const name = String((await request.formData()).get('name') ?? '').trim();
  return name ? { provider, name } : null;
}
