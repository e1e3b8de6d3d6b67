import { NgModule } from '@angular/core';
import { RouterModule, Routes } from '@angular/router';
import { PlansComponent } from './pages/plans/plans.component';

const routes: Routes = [
  { path: '', component: PlansComponent },
  {
    path: ':id',
    loadComponent: () =>
      import('./pages/plan-details/plan-details.component').then((file) => file.PlanDetailsComponent),
  },
];

/** The plan of the number, and those that it may have instead. */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class PlansModule {}
