/*
 * Runs the shared sweep with the treatment `nonsense`.
 */
import { sweep } from './sweep'

await sweep('nonsense')
