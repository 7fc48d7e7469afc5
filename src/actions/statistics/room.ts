import './boosters';
import './chatStatistics';
import './panels';
import './postStatistics';
