import Ionicons from '@expo/vector-icons/Ionicons';
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { translate } from '../app/i18n/translate';
import { Colors, FontSizes, Spacing } from './theme';
import { Button } from './ui/Button';

interface ErrorBoundaryProps {
  children: ReactNode;
  /** Runs when a screen could not be drawn. */
  onError?: () => void;
  /** Runs after the user has asked to try again. */
  onReset?: () => void;
}

interface ErrorBoundaryState {
  hasError: boolean;
  error: unknown;
}

/** Shows a way on in place of a screen that could not be drawn. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state: ErrorBoundaryState = { hasError: false, error: null };

  static getDerivedStateFromError(error: unknown): ErrorBoundaryState {
    return { hasError: true, error };
  }

  override componentDidCatch(error: unknown, info: ErrorInfo) {
    console.error('ErrorBoundary caught an error:', error, info.componentStack);
    this.props.onError?.();
  }

  private readonly handleReload = () => {
    this.setState({ hasError: false, error: null }, () => {
      try {
        this.props.onReset?.();
      } catch {
        // The screens are drawn again either way.
      }
    });
  };

  override render() {
    if (!this.state.hasError) return this.props.children;
    return (
      <View style={styles.screen}>
        <View style={styles.content}>
          <Ionicons name="warning" size={64} color={Colors.error} />
          <Text accessibilityRole="header" style={styles.title}>
            {translate('common.errorBoundary.title')}
          </Text>
          <Text style={styles.text}>{translate('common.errorBoundary.subtitle')}</Text>
          <Button
            icon="refresh"
            size="large"
            label={translate('common.errorBoundary.tryAgain')}
            onPress={this.handleReload}
          />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: Spacing.lg,
    backgroundColor: Colors.white,
  },
  content: { width: '100%', maxWidth: 400, alignItems: 'center' },
  title: {
    marginTop: Spacing.md,
    fontSize: FontSizes.xxl,
    fontWeight: '700',
    color: Colors.gray900,
    textAlign: 'center',
  },
  text: {
    marginTop: Spacing.sm,
    marginBottom: Spacing.lg,
    fontSize: FontSizes.md,
    lineHeight: 24,
    color: Colors.gray600,
    textAlign: 'center',
  },
});
