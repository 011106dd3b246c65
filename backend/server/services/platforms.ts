import type { Context } from 'hono'
import { html } from 'hono/html'

/** A page in place of a platform that lies outside. */
export const platforms = (context: Context) =>
  context.html(
    html`<!doctype html>
      <meta name="viewport" content="width=device-width" />
      <h1>${context.req.param('name')}</h1>`,
  )
