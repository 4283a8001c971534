/** An address as outside services may see it: without a fragment and without tokens. */
export function withoutSecrets(address: string): string {
  const [path, query] = address.split('#')[0].split('?');
  const params = new URLSearchParams(query);
  params.delete('access_token');
  params.delete('token');
  return params.size ? `${path}?${params}` : path;
}
