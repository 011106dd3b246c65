/*
 * Runs the shared sweep with the treatment `lose`.
 */
import { sweep } from './sweep'

await sweep('lose')
