import './sync';
