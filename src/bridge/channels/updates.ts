import type { UpdateStatus } from '../../shared/system/update-status.ts';
import { event, request } from '../channel.ts';

export const updateRequests = {
  updateStatus: request<() => UpdateStatus>('updates:status', [], { beforeSignIn: true }),
  restartToUpdate: request<() => boolean>('updates:restart', [], { beforeSignIn: true }),
};

export const updateEvents = {
  updatesChanged: event<UpdateStatus>()('updates:changed', 'onUpdate'),
};
