import './globalSearch';
import './globalMessages';
