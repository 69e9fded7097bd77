import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { ChosenFile } from '../../core/device/files';
import { PicturePdf } from '../../core/device/picture-pdf';
import { Pictures } from '../../core/device/pictures';
import { Steps } from '../../core/http/steps';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { ActionList } from '../../shared/prompts/action-list.modal';
import { PICTURE_SOURCES } from '../../shared/prompts/picture-sources';

/** Of what a document is to be made: pictures, or one PDF. For the form of one document, which provides it. */
@Injectable()
export class ChosenFiles {
  private readonly pictures = inject(Pictures);
  private readonly pdf = inject(PicturePdf);
  private readonly actions = inject(ActionList);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);
  private readonly steps = new Steps();

  readonly selectedImages = signal<readonly string[]>([]);
  readonly selectedFile = signal<ChosenFile | undefined>(undefined);

  /** Answers with the tap: a browser opens its file chooser only then. */
  initPhotoChoose(): Promise<void> {
    return this.steps.alone(async () => {
      const { chosen } = await this.actions.offer('UPLDOC#ACTION#LABEL#CHOOSESOURCE', PICTURE_SOURCES);
      const source = (await chosen)?.source;
      if (source) await this.take(firstValueFrom(this.pictures.takePicture(source), { defaultValue: undefined }));
    });
  }

  /** A picture's data, or a file as it was chosen. */
  async take(choice: Promise<string | ChosenFile | undefined>): Promise<void> {
    try {
      const chosen = await choice;
      if (!chosen) return;
      if (typeof chosen === 'object' && chosen.type === 'pdf') return this.selectedFile.set(chosen);
      const image = typeof chosen === 'string' ? chosen : await this.pictures.fromFile(chosen.uri);
      this.selectedImages.update((images) => [...images, image]);
    } catch (reason) {
      // A file of another type fails without a reason, a picture that can't be read with the browser's; all else is
      // the user's change of mind.
      if (!reason || reason instanceof DOMException) this.tell('UPLDOC#ERROR#MESSAGE#CHOOSEFILE');
    }
  }

  removeImage(index: number): void {
    this.selectedImages.update((images) => images.filter((_, position) => position !== index));
  }

  /** What the document is made of; the same value as long as nothing else is chosen. Says so when there is nothing. */
  chosen(): string | readonly string[] | undefined {
    const chosen = this.selectedFile()?.uri ?? this.selectedImages();
    if (chosen.length) return chosen;
    this.tell('UPLDOC#ERROR#MESSAGE#CHOOSEFILE');
    return undefined;
  }

  /** The address of one PDF. Nothing when the pictures can't be joined, which has been told by then. */
  async asPdf(chosen: string | readonly string[]): Promise<string | undefined> {
    if (typeof chosen === 'string') return chosen;
    try {
      return await firstValueFrom(this.pdf.generatePdfFromImage(chosen));
    } catch {
      this.tell('UPLDOC#ERROR#MESSAGE#CONVERTERROR');
      return undefined;
    }
  }

  private tell(labelKey: string): void {
    void this.toasts.presentDangerToast(this.translate.transform(labelKey));
  }
}
