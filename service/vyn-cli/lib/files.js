// The files in the tool's folder. Each change replaces the whole file, because the messenger may read it at
// any time.
import * as fs from 'node:fs'
import { randomUUID } from 'node:crypto'
import { homedir } from 'node:os'
import { dirname, join } from 'node:path'

export const place = (...path) => join(homedir(), '.vyn', ...path)
export const workspace = (name, ...path) => place('agents', name, ...path)

export function read(file) {
  return fs.existsSync(file) ? JSON.parse(fs.readFileSync(file, 'utf8')) : undefined
}

function writeAside(file, text) {
  const aside = `${file}.${randomUUID()}`
  fs.mkdirSync(dirname(file), { recursive: true, mode: 0o700 })
  fs.writeFileSync(aside, text, { mode: 0o600 })
  return aside
}

export function write(file, content) {
  fs.renameSync(writeAside(file, JSON.stringify(content, null, 2)), file)
}

/// The id of this computer, which is created by the first command.
export function machine() {
  const file = place('client-id')
  if (!fs.existsSync(file)) {
    const aside = writeAside(file, `vyn-cli-${randomUUID()}\n`)
    try {
      fs.linkSync(aside, file)
    } catch (error) {
      // Another command has created it at the same time.
      if (error.code !== 'EEXIST') throw error
    }
    fs.rmSync(aside)
  }
  return fs.readFileSync(file, 'utf8').trim().slice('vyn-cli-'.length)
}
