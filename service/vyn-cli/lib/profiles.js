// Sign-ins to a service. Each has its own file, so that commands don't overwrite each other's changes.
import * as fs from 'node:fs'
import { spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { createServer } from 'node:http'
import { place, read, write } from './files.js'

const fileOf = (name) => place('profiles', `${encodeURIComponent(name)}.json`)

/// The names of all profiles. The first one is the default.
function allNames() {
  const files = fs.existsSync(place('profiles')) ? fs.readdirSync(place('profiles')) : []
  const names = files.filter((file) => file.endsWith('.json')).map((file) => file.slice(0, -'.json'.length))
  return names.sort().map(decodeURIComponent)
}

/// Returns the profile to use instead of this one. An agent keeps the profile with which it was moved here.
/// If that sign-in has ended, a later one of the same account replaces it.
function standIn(name) {
  const next = read(fileOf(name))?.next
  return next ? standIn(next) : name
}

function send({ endpoint }, path, token, body) {
  return fetch(`${endpoint}/api/v1${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
    body: body && JSON.stringify(body),
    signal: AbortSignal.timeout(10_000)
  })
}

/// Sends a request for the profile's account, and renews its token if that has expired.
export async function ask(named, path, body) {
  const name = standIn(named)
  const profile = read(fileOf(name))
  let answer = await send(profile, path, profile.token, body)
  if (answer.status === 401) {
    const renewal = await send(profile, '/auth/refresh', undefined, { refresh_token: profile.refresh })
    if (renewal.ok) {
      const tokens = await renewal.json()
      write(fileOf(name), { ...profile, token: tokens.access_token, refresh: tokens.refresh_token })
    }
    // If the renewal was refused, another command may have renewed the token first.
    answer = await send(profile, path, read(fileOf(name)).token, body)
  }
  if (!answer.ok) throw new Error(`${path}: ${answer.status} ${await answer.text()}`)
  return answer.json()
}

/// Returns the endpoint and a valid token of a profile.
export async function connection(name) {
  await ask(name, '/auth/me')
  return read(fileOf(standIn(name)))
}

export async function auth(name = allNames()[0] ?? '') {
  const profile = name && read(fileOf(name))
  const user = profile && (await ask(name, '/auth/me').catch(() => undefined))
  return {
    account: { name },
    user: { id: user?.id ?? '' },
    endpoint: profile?.endpoint ?? '',
    backendAuth: { authenticated: Boolean(user) }
  }
}

/// The time limit for signing in with the browser, in milliseconds. Vyn OS waits equally long.
const signInTimeout = 240_000

/// Signs in with the browser, which sends the tokens to a port of this computer.
export async function logIn(name, endpoint) {
  const state = randomUUID()
  const tokens = await new Promise((resolve, reject) => {
    const server = createServer((request, response) => {
      const query = new URL(request.url, 'http://127.0.0.1').searchParams
      const known = query.get('state') === state && query.get('token')
      response.writeHead(known ? 200 : 400, { 'Content-Type': 'text/plain', Connection: 'close' })
      response.end(known ? 'You are signed in. Return to Vyn OS.' : 'Start again in Vyn OS.')
      if (known) {
        clearTimeout(timeout)
        server.close()
        resolve(query)
      }
    })
    const timeout = setTimeout(() => {
      server.close()
      server.closeAllConnections()
      reject(new Error('The sign-in has timed out. Try again.'))
    }, signInTimeout)
    server.listen(0, '127.0.0.1', () => {
      const target = encodeURIComponent(`http://127.0.0.1:${server.address().port}/`)
      const page = `${endpoint}/login?redirect_uri=${target}&state=${state}`
      // Standard output is only for results.
      console.error(`If no browser opens, sign in at this address: ${page}`)
      // Without `xdg-open`, the person can still open the address.
      const browser = spawn('xdg-open', [page], { stdio: 'ignore', detached: true })
      browser.on('error', () => {}).unref()
    })
  })
  write(fileOf(name), { endpoint, token: tokens.get('token'), refresh: tokens.get('refresh_token') })
  const { id } = await ask(name, '/auth/me')
  write(fileOf(name), { ...read(fileOf(name)), user: id })
  for (const other of allNames()) {
    const profile = read(fileOf(other))
    const isSame = other !== name && profile.user === id && profile.endpoint === endpoint
    if (isSame && !(await auth(other)).backendAuth.authenticated) write(fileOf(other), { ...profile, next: name })
  }
}

export function logOut(name) {
  fs.rmSync(fileOf(name), { force: true })
}
