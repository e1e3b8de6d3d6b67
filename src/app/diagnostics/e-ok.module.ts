/*
 * Shows EOkComponent at the empty path below the route that loads it.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { EOkComponent } from './pages/e-ok/e-ok.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: EOkComponent }])] })
export class EOkModule {}
