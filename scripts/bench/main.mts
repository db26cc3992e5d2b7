// npm run bench: the figures that staff feel, each beside what it should be.
import { benchBackend } from './backend';
import { benchBrowser } from './browser/index';
import { benchOrderBook } from './orderBook';

for (const bench of [benchOrderBook, benchBackend, benchBrowser]) {
  for (const { name, value, unit, target } of await bench()) {
    const figure = `${value < 10 ? value.toFixed(2) : Math.round(value)} ${unit}`;
    console.log(`${name.padEnd(50)} ${figure.padStart(10)}${target ? `   (at most ${target} ${unit})` : ''}`);
  }
}
process.exit(0);
