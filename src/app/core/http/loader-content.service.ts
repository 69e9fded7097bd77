import { Injectable } from '@angular/core';
import { ReplaySubject } from 'rxjs';

export type LoaderKey = 'getinsuranceDetails' | 'getDemographicsFromInsurance';

export interface LoaderContent {
  /** Label key. */
  text: string;
  image: string;
}

const LOADER_CONTENTS: Record<LoaderKey, LoaderContent[]> = {
  getinsuranceDetails: [
    { text: 'FETCHING#INSURANCE#LABEL#COMMUNICATE#SERVER', image: './assets/icon/loader/server.svg' },
    { text: 'FETCHING#INSURANCE#LABEL#CHECKING#DATABASE', image: './assets/icon/loader/database.svg' },
    { text: 'FETCHING#INSURANCE#LABEL#VALIDATING#DATA', image: './assets/icon/loader/validate.svg' },
  ],
  getDemographicsFromInsurance: [
    { text: 'FETCHING#PATDEMOGRAPHICS#LABEL#PATDEMOGRAPHICS', image: './assets/icon/loader/server.svg' },
  ],
};

/** The stages that a slow lookup names while it runs. */
@Injectable({ providedIn: 'root' })
export class LoaderContentService {
  private readonly content = new ReplaySubject<LoaderContent>(1);
  private contents: LoaderContent[] = [];
  private index = 0;

  readonly content$ = this.content.asObservable();

  setContent(key: LoaderKey): void {
    this.contents = LOADER_CONTENTS[key];
    this.index = 0;
    this.content.next(this.contents[0]);
  }

  /** After the last one the first comes again. */
  nextContent(): void {
    this.index = (this.index + 1) % this.contents.length;
    this.content.next(this.contents[this.index]);
  }
}
