/*
 * Lists the languages on offer, English first, then the deployment's own.
 */
import deployment from '#deployment'

export const languages = [{ language: 'english', name: 'English' }, ...deployment.languages]
