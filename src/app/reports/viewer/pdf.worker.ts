// Built as a script of ours: iPhones run none that ends in "mjs", as the library's own does.
import 'pdfjs-dist/legacy/build/pdf.worker.min.mjs';
