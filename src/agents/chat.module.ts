import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { ChatAgentsListComponent } from './agent-list/chat-agents-list.component';
import { ChatComponent } from './chat.component';
import {
  AgentConversationResolver,
  ChatsResolver,
  ContactsResolver,
  ProfileResolver,
} from './chat.resolvers';
import { ChatConversationComponent } from './conversation/chat-conversation.component';

const loadBuilder = () => import('./builder/agent-builder.module').then((m) => m.AgentBuilderModule);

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
export class ChatModule {}
