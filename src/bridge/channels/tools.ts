import type { ToolsStatus } from '../../shared/system/tools-status.ts';
import { event, request } from '../channel.ts';

export const toolRequests = {
  toolsStatus: request<() => ToolsStatus>('tools:status', [], { beforeSignIn: true }),
};

export const toolEvents = {
  toolsChanged: event<ToolsStatus>()('tools:changed', 'onTools'),
};
