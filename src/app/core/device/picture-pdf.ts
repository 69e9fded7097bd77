import { inject, Injectable } from '@angular/core';
import { defer, type Observable } from 'rxjs';
import { Pictures } from './pictures';

const PAGE = { width: 210, height: 297 };

@Injectable({ providedIn: 'root' })
export class PicturePdf {
  private readonly pictures = inject(Pictures);

  /** One A4 page for each picture, in their order, as a PDF data URI. Fails when a picture can't be read. */
  generatePdfFromImage(images: readonly string[]): Observable<string> {
    return defer(() => this.write(images));
  }

  private async write(images: readonly string[]): Promise<string> {
    const { jsPDF } = await import('jspdf');
    const pdf = new jsPDF({ orientation: 'portrait', unit: 'mm', format: 'a4', compress: true });
    for (const [index, image] of images.entries()) {
      if (index > 0) pdf.addPage();
      // In another format the writer takes long over a photo, and makes it several times as large.
      const { uri, ...size } = await this.pictures.asJpeg(image);
      const { width, height } = fitOnPage(size);
      pdf.addImage(uri, 'JPEG', 0, 0, width, height, undefined, 'FAST');
    }
    // The writer puts a made-up file name in front of the data, where servers expect nothing.
    return pdf.output('datauristring').replace(/;filename=[^;,]*/, '');
  }
}

/** Pixels count as millimetres; what is too large for the page shrinks and keeps its shape. */
export function fitOnPage(picture: { width: number; height: number }): { width: number; height: number } {
  const scale = Math.min(1, PAGE.width / picture.width, PAGE.height / picture.height);
  return { width: picture.width * scale, height: picture.height * scale };
}
