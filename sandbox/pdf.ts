import { jsPDF } from 'jspdf';

/** A4, in millimetres. */
const [MARGIN, TOP, BOTTOM, LINE] = [20, 34, 277, 6.5];

export interface PdfText {
  title: string;
  /** A name and a number, on every page. */
  patient: string;
  /** An empty one is a space, and "\f" begins a new page. */
  lines: string[];
}

/** A letter of the hospital. The writer's own font knows only Latin letters. */
export function writePdf({ title, patient, lines }: PdfText): Buffer {
  const pdf = new jsPDF({ unit: 'mm', format: 'a4', compress: true });
  let y = 0;
  const beginPage = () => {
    pdf.setFont('helvetica', 'bold').setFontSize(9).setTextColor('#0b5f64');
    pdf.text('VORAN', MARGIN, 16);
    pdf.setFont('helvetica', 'normal').setTextColor('#4a6261');
    pdf.text(patient, 190, 16, { align: 'right' });
    pdf.setDrawColor('#d5eaea').line(MARGIN, 20, 190, 20);
    pdf.setFontSize(11).setTextColor('#14302f');
    y = TOP;
  };
  beginPage();
  pdf.setFont('helvetica', 'bold').setFontSize(17);
  pdf.text(title, MARGIN, y);
  pdf.setFont('helvetica', 'normal').setFontSize(11);
  y += 2 * LINE;
  for (const line of lines) {
    const isNewPage = line === '\f';
    const rows = isNewPage ? [] : (pdf.splitTextToSize(line, 170) as string[]);
    if (isNewPage || y + rows.length * LINE > BOTTOM) {
      pdf.addPage();
      beginPage();
    }
    if (isNewPage) continue;
    pdf.text(rows, MARGIN, y, { lineHeightFactor: 1.6 });
    y += Math.max(1, rows.length) * LINE;
  }
  return Buffer.from(pdf.output('arraybuffer'));
}
