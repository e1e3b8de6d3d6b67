/*
 * Lazily usable routing module that shows the sign-in component at its empty path.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { SignInComponent } from './sign-in.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: SignInComponent }])] })
export class SignInModule {}
