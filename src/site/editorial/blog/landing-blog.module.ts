/*
 * Maps the blog's addresses to its two pages, with the list page serving three of the four routes.
 * The parameter names are a contract: the list reads 'category' and 'tag' from the path, and the
 * detail page's input is called slug.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { LandingBlogDetailComponent } from './landing-blog-detail.component';
import { LandingBlogListComponent } from './landing-blog-list.component';

/**
 * These paths are relative to where the module is mounted, while the pages link to absolute
 * addresses under '/blog', so the two have to agree. '/blog/category' with nothing after it has a
 * single segment and falls to ':slug', where no post is found.
 */
@NgModule({
  imports: [
    RouterModule.forChild([
      { path: '', component: LandingBlogListComponent },
      { path: 'category/:category', component: LandingBlogListComponent },
      { path: 'tag/:tag', component: LandingBlogListComponent },
      { path: ':slug', component: LandingBlogDetailComponent },
    ]),
  ],
})
export class LandingBlogModule {}
