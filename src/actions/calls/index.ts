// The actions of calls that load together with the chats. All others are in running/ and load with the first call.
import './panel';
import './entries';
import './leaving';
import './ringingAgain';
import './updates';
