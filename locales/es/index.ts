/*
 * Joins the Spanish sections into one dictionary, with each import name serving as its section
 * key, and exports it as the default.
 */
import type { LocaleDictionary } from '../types';
import auth from './auth';
import common from './common';
import dispatch from './dispatch';
import nav from './nav';
import orders from './orders';
import payments from './payments';
import pos from './pos';
import reports from './reports';
import settings from './settings';
import tour from './tour';

/**
 * The annotation makes the compiler reject a missing required section or an unknown one.
 */
const esDictionary: LocaleDictionary = {
  common,
  auth,
  nav,
  pos,
  payments,
  orders,
  dispatch,
  reports,
  settings,
  tour,
};

export default esDictionary;
