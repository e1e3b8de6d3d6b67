import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { EmailComponent } from './pages/email/email.component';

/** Reports and bills by e-mail. */
@NgModule({ imports: [RouterModule.forChild([{ path: '', component: EmailComponent }])] })
export class EmailModule {}
