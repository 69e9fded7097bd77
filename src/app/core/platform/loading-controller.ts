import { tellChangesBeneath } from './changes-beneath';

// Whoever can't see a loader hears what has changed beneath it.
tellChangesBeneath();

export { LoadingController } from '@ionic/angular/loading-controller';
