/*
 * Turns the service's answer about an account's hours into WeeklyHours, and keeps it on the job
 * with the flags for free lists and pausing.
 */
import type { WeeklyHours } from '../../../shared/highlights/highlights-state.ts';
import type { AllowanceAnswer } from '../../../shared/highlights/service-answers.ts';
import type { HighlightsJob } from './job.ts';

/** What a week has when the service doesn't say. */
const HOURS_PER_WEEK = 15;

/**
 * Seconds win over hours when both are given: 5400 seconds left make 1.5 hours, and 0 stays 0.
 */
export const hoursOf = (allowance: AllowanceAnswer): WeeklyHours => ({
  left: allowance.secondsLeft === undefined ? allowance.hoursLeft : allowance.secondsLeft / 3600,
  resetsAt: allowance.resetsAt,
  ...(allowance.unlimited && { unlimited: true }),
  perWeek: allowance.hoursPerWeek ?? HOURS_PER_WEEK,
});

/** Answers whether the account has highlights at all. */
export async function askAllowance(job: HighlightsJob): Promise<boolean> {
  const allowance = await job.shop.api.allowance(job.controller.signal);
  // Leaves before anything on the job is changed.
  if (!allowance.available) return false;
  job.hours = hoursOf(allowance);
  job.freeLists = Boolean(allowance.freeAt);
  job.paused = allowance.paused;
  return true;
}
