// The recurring tasks of agents.
import { randomUUID } from 'node:crypto'
import { read, workspace, write } from './files.js'

const fileOf = (agent) => workspace(agent, 'schedules.json')
const schedulesOf = (agent) => read(fileOf(agent))?.schedules ?? []
const later = (job) => new Date(Date.now() + job.everyMs).toISOString()

/// Creates a task from a text such as "Every 2 hours: look for mail". Returns undefined for other texts.
export function schedule(agent, text) {
  const wish = text.match(/every (\d+ )?(minute|hour|day)s?[,:]? (.+)/i)
  if (!wish) return undefined
  const everyMs = Number(wish[1] ?? 1) * { minute: 60_000, hour: 3_600_000, day: 86_400_000 }[wish[2].toLowerCase()]
  const job = { id: randomUUID(), agent, kind: 'schedule', name: wish[3], enabled: true, everyMs }
  write(fileOf(agent), { schedules: [...schedulesOf(agent), { ...job, nextRunAt: later(job) }] })
  return job
}

export function runDue(agent, say) {
  const schedules = schedulesOf(agent)
  const due = schedules.filter((job) => job.enabled && Date.parse(job.nextRunAt) <= Date.now())
  for (const job of due) {
    say(job.name)
    Object.assign(job, { nextRunAt: later(job), lastRunStatus: 'success' })
  }
  if (due.length) write(fileOf(agent), { schedules })
}

export function setRoutine(agent, action, id) {
  const schedules = schedulesOf(agent)
  const job = schedules.find((job) => job.id === id)
  if (!job) throw new Error('There is no such task.')
  job.enabled = action === 'enable'
  if (job.enabled) job.nextRunAt = later(job)
  write(fileOf(agent), { schedules })
  return { ok: true, action, job }
}
