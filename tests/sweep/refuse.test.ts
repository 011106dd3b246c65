/*
 * Runs the page sweep with the server set to refuse requests.
 */
import { sweep } from './sweep'

await sweep('refuse')
