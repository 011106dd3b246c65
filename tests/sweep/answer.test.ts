/*
 * Runs the shared sweep with the treatment `answer`.
 */
import { sweep } from './sweep'

await sweep('answer')
