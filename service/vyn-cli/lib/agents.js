// The agents on this computer. Each has a workspace, and a process that answers its messages.
import * as fs from 'node:fs'
import { spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { hostname } from 'node:os'
import { machine, read, workspace, write } from './files.js'
import { ask, connection } from './profiles.js'
import { runDue, schedule } from './schedules.js'

const sleep = (milliseconds) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/// Moves an agent to this computer. The service has given its owner the code for that.
export async function create(name, profile, code) {
  const pairing = await ask(profile, `/assistant-runtime-pairings/${code}`)
  const tenant = read(workspace(name, 'agent.json'))?.assistantId
  if (fs.existsSync(workspace(name)) && tenant !== pairing.assistant_id)
    throw new Error('This workspace is somebody else’s.')
  // Write this file first: if the response to the next request gets lost, the agent may still be bound to
  // this workspace, and can be started in it.
  write(workspace(name, 'agent.json'), { assistantId: pairing.assistant_id, accountRef: profile })
  await ask(profile, '/assistant-runtime-pairings/redeem', {
    pairing_code: code,
    machine_id: machine(),
    hostname: hostname()
  })
  await start(name)
  return {
    ok: true,
    pairing: {
      status: 'bound',
      assistantId: pairing.assistant_id,
      conversationId: pairing.conversation_id,
      machineId: machine()
    }
  }
}

/// The state of the agent's process. Checks its command line, because another program may have got the same
/// process id.
export function runtime(name) {
  const { pid, ready } = read(workspace(name, 'runtime.json')) ?? {}
  const command = pid && fs.existsSync(`/proc/${pid}/cmdline`) ? fs.readFileSync(`/proc/${pid}/cmdline`, 'utf8') : ''
  const runs = command.includes(`\0run\0${name}\0`)
  return { clientRunning: runs, ipcReady: runs && ready, state: !runs ? 'stopped' : ready ? 'running' : 'starting' }
}

/// Starts the agent's process, and waits until it is connected to the service, or fails. The process doesn't
/// inherit the output of this command, because programs that read that output would wait forever.
export async function start(name) {
  if (runtime(name).clientRunning) process.kill(read(workspace(name, 'runtime.json')).pid)
  fs.rmSync(workspace(name, 'runtime.json'), { force: true })
  spawn(process.execPath, [process.argv[1], 'agent', 'run', name], { stdio: 'ignore', detached: true }).unref()
  for (let waited = 0; waited < 200 && !runtime(name).ipcReady; ++waited) await sleep(100)
  return runtime(name).ipcReady
}

function answer(name, { text, engine }) {
  const job = schedule(name, text)
  return job ? `I’ll do that: ${job.name}` : `I run on ${hostname()} with ${engine}, in ${workspace(name)}. You said: ${text}`
}

/// Answers messages until the connection ends. Returns true if the agent has moved to another computer.
async function serve(name, note) {
  const { assistantId, accountRef } = read(workspace(name, 'agent.json'))
  const { endpoint, token } = await connection(accountRef)
  const socket = new WebSocket(`${endpoint.replace('http', 'ws')}/runtime`)
  const send = (type, payload) =>
    socket.send(JSON.stringify({ v: 1, id: randomUUID(), kind: 'event', type, ts: new Date().toISOString(), payload }))
  let clock
  socket.onopen = () => send('agent.connect', { token, assistant_id: assistantId, machine_id: machine() })
  socket.onmessage = ({ data }) => {
    const { type, payload } = JSON.parse(data)
    if (type === 'agent.connected') {
      note(true)
      clock = setInterval(() => runDue(name, (text) => send('agent.say', { text })), 1000)
    }
    if (type === 'agent.message')
      send('agent.answer', { message_id: payload.message_id, text: answer(name, payload) })
  }
  const end = await new Promise((resolve) => (socket.onclose = socket.onerror = resolve))
  clearInterval(clock)
  return end.code === 4001
}

/// The main loop of the agent's process, which ends if the service can't be reached for ten minutes.
export async function run(name) {
  let seen = Date.now()
  const note = (ready) => {
    write(workspace(name, 'runtime.json'), { pid: process.pid, ready })
    if (ready) seen = Date.now()
  }
  while (Date.now() - seen < 600_000) {
    note(false)
    if (await serve(name, note).catch(() => false)) break
    if (read(workspace(name, 'runtime.json')).ready) seen = Date.now()
    await sleep(2000)
  }
}
