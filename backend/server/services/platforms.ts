import type { Context } from 'hono'
import { html } from 'hono/html'

/** A placeholder page for an external platform. */
export const platforms = (context: Context) =>
  context.html(
    html`<!doctype html>
      <meta name="viewport" content="width=device-width" />
      <h1>${context.req.param('name')}</h1>`,
  )
