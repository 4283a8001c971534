// The development server's way to the back end: the same paths as those of the site server.
const target = `http://127.0.0.1:${process.env.BACKEND_PORT ?? 3030}`;

export default {
  '/api': { target, pathRewrite: { '^/api': '' } },
  '/socket.io': { target, ws: true },
};
