/*
 * Sets up the routes of the agents area and registers the answers that their resolvers request.
 * The outer route resolves the chats, contacts and profile before its children show, and the
 * builder is loaded on demand.
 */
import { inject, NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { InAppEndpoints } from '../kit/endpoints/endpoints';
import { ChatAgentsListComponent } from './agent-list/chat-agents-list.component';
import { registerChat } from './chat.endpoints';
import { ChatComponent } from './chat.component';
import {
  AgentConversationResolver,
  ChatsResolver,
  ContactsResolver,
  ProfileResolver,
} from './chat.resolvers';
import { ChatConversationComponent } from './conversation/chat-conversation.component';

const loadBuilder = () => import('./builder/agent-builder.module').then((m) => m.AgentBuilderModule);

/**
 * The order matters, as the first match wins: behind the list route, "create" would be taken by
 * ":id" as an agent's id.
 */
const routes: Routes = [
  {
    path: '',
    component: ChatComponent,
    resolve: { chats: ChatsResolver, contacts: ContactsResolver, profile: ProfileResolver },
    children: [
      { path: 'create', loadChildren: loadBuilder },
      { path: 'edit/:id', loadChildren: loadBuilder },
      {
        path: '',
        component: ChatAgentsListComponent,
        children: [
          { path: '', pathMatch: 'full', component: ChatConversationComponent },
          {
            path: ':id',
            component: ChatConversationComponent,
            resolve: { conversation: AgentConversationResolver },
          },
        ],
      },
    ],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ChatModule {
  /**
   * registerChat calls inject itself, so it has to run synchronously in an injection context such
   * as this constructor.
   */
  constructor() {
    registerChat(inject(InAppEndpoints)); // its routes ask for them
  }
}
