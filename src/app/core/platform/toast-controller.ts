import { addIcons } from 'ionicons';
import { alertCircle, checkmarkCircleOutline, informationCircle } from 'ionicons/icons';

// The icons of all toasts come with their code.
addIcons({ alertCircle, checkmarkCircleOutline, informationCircle });

export { ToastController } from '@ionic/angular/toast-controller';
