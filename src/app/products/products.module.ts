import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ProductsComponent } from './pages/products/products.component';

/** What the active number has, in four tabs. */
@NgModule({ imports: [RouterModule.forChild([{ path: '', component: ProductsComponent }])] })
export class ProductsModule {}
