import './navigation';
import './openChat';
import './openThread';
import './lookups';
