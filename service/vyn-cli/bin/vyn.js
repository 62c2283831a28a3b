#!/usr/bin/env node
// A minimal Vyn CLI, which runs the user's agents on this computer.
import { create, run, runtime, start } from '../lib/agents.js'
import { auth, logIn, logOut } from '../lib/profiles.js'
import { setRoutine } from '../lib/schedules.js'

const flags = ['json', 'version']
const options = {}
const words = []
for (const given = process.argv.slice(2); given.length; ) {
  const word = given.shift()
  if (!word.startsWith('--')) words.push(word)
  else options[word.slice(2)] = flags.includes(word.slice(2)) ? true : given.shift()
}

const [command, action, name] = words
const commands = {
  auth: () => auth(options.profile),
  login: () => logIn(options.profile ?? 'default', options.endpoint),
  logout: () => logOut(options.profile),
  routine: () => setRoutine(options.agent, action, name),
  'agent create': () => create(name, options.account, options.pair),
  'agent status': () => ({ agents: [{ agent: name, runtime: runtime(name) }] }),
  'agent restart': async () => ({ success: await start(name), agentName: name }),
  'agent run': () => run(name)
}

try {
  const chosen = options.version ? () => '0.1.0' : (commands[`${command} ${action}`] ?? commands[command])
  if (!chosen) throw new Error(`Commands: ${Object.keys(commands).join(', ')}`)
  const result = await chosen()
  if (result) console.log(typeof result === 'string' ? result : JSON.stringify(result))
} catch (error) {
  console.error(error.message)
  process.exitCode = 1
}
