/**
 * Provides the text of the guide as one string of HTML, with a sample document set into it as
 * indented JSON. The string is built once, when the module loads. The sample has a 3.0 version, a
 * title, a version and one path, so it meets the needs that the guide lists.
 */
const EXAMPLE = {
  openapi: '3.0.0',
  info: { title: 'Market Mood', version: '1.0.0', description: 'How greedy or fearful the market is.' },
  paths: {
    '/mood': {
      get: {
        summary: 'Read the mood of the market, from 0 (fear) to 100 (greed)',
        parameters: [{ name: 'coin', in: 'query', schema: { type: 'string', example: 'BTC' } }],
        responses: { 200: { description: 'The mood and the time it was measured' } },
      },
    },
  },
};

/**
 * The JSON goes into the pre element unescaped, so the texts in EXAMPLE must stay free of "<" and
 * "&" or be escaped first. The list of what the document needs repeats by hand the rules that
 * findSpecErrors checks, and the names of buttons and badges are typed in as well: when one of
 * these changes, the text has to follow.
 */
export const GUIDE = `
<h2>What a custom extension is</h2>
<p>A custom extension describes the endpoints of a web service in an <strong>OpenAPI 3.0</strong> document,
written as JSON. From the descriptions in it, an agent learns what the service can do and how to ask for it.</p>

<h2>Make one</h2>
<ol>
<li>Open <strong>Extensions</strong> and choose <strong>Create New Extension</strong>.</li>
<li>Fill in name, version and description.</li>
<li>Press <strong>Sample</strong> for a document to begin with, and put your own endpoints into it.</li>
<li>When the badge above the document says <strong>Valid</strong>, press <strong>Create Extension</strong>.</li>
</ol>

<h2>What the document needs</h2>
<ul>
<li><code>openapi</code>: a text that begins with <code>3.0</code></li>
<li><code>info</code>: with a <code>title</code> and a <code>version</code></li>
<li><code>paths</code>: at least one path</li>
</ul>
<p>If the badge says <strong>Invalid</strong>, point at it: it lists what is missing.</p>
<pre>${JSON.stringify(EXAMPLE, null, 2)}</pre>

<h2>Write for the agent</h2>
<ul>
<li>Begin each <code>summary</code> with a verb and say what comes back, with its unit.</li>
<li>Describe every parameter, and give an example where the form isn't obvious.</li>
<li>List the answers for errors too, so that the agent can tell you what went wrong.</li>
<li>Name limits on the number of calls in the description.</li>
</ul>

<h2>Keep secrets out</h2>
<p>Describe which kind of authentication your service needs, but never write a key or a password into the
document. Once an extension is public, everybody can read it.</p>

<h2>Share it</h2>
<p>With <strong>Make this extension public</strong> other users can install your extension. Only you can change
it. When you make it private again, only those who have installed it still see it.</p>
`;
