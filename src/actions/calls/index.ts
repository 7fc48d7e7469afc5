// What loads with the chats. The rest of what a call needs loads with the first one: see running/.
import './panel';
import './entries';
import './leaving';
import './updates';
